import { AYO_MAP } from '@/games/kit/pieces/ayoMap';
import { within } from '@/within';
import { rowStart } from './ayo';

export type Point = { x: number; y: number };

/** A pit or a store on the screen, in dp: its middle and half its width and height. */
export type Hollow = Point & { rx: number; ry: number };

/** Of a pit's width. */
const SEED_SHARE = 0.3;

const { image, board, left, right, countLeft, countRight, storeTop, storeBottom } = AYO_MAP;

/** The seat whose row is on the right; those who watch see that of seat 1 there. */
export const nearSeat = (mySeat: 0 | 1 | 2): 1 | 2 => (mySeat === 2 ? 2 : 1);

/** Where everything lies. `width` is that of the board itself; the whole picture keeps within `fitWidth`. */
export function ayoLayout(mySeat: 0 | 1 | 2, width: number, fitWidth = Infinity) {
  const boardWidth = board.right - board.left;
  const inner = Math.min(width, (fitWidth * boardWidth) / image.width);
  const k = inner / boardWidth;
  const near = nearSeat(mySeat);
  const hollow = ({ x, y }: Point, rx: number, ry: number): Hollow => ({ x: x * k, y: y * k, rx: rx * k, ry: ry * k });
  const pits: { hollow: Hollow; count: Point }[] = [];
  // Sowing goes down on the right and up on the left.
  for (let at = 0; at < 6; at++) {
    const sides = [
      { pit: rowStart(near) + at, place: right[at], count: countRight[at] },
      { pit: rowStart(3 - near) + 5 - at, place: left[at], count: countLeft[at] },
    ];
    for (const { pit, place, count } of sides) {
      if (!place || !count) continue;
      pits[pit] = { hollow: hollow(place, place.rx, place.ry), count: { x: count.x * k, y: count.y * k } };
    }
  }
  const storeFor = (seat: 1 | 2) => {
    const place = seat === near ? storeBottom : storeTop;
    return hollow(place, place.w / 2, place.h / 2);
  };
  const seedIn = ({ rx }: Pick<Hollow, 'rx'>) => 2 * rx * SEED_SHARE;
  return {
    width: image.width * k,
    height: image.height * k,
    pits,
    stores: [storeFor(1), storeFor(2)],
    seedIn,
    /** Also the size of those in stores, and in the air. */
    storeSeed: seedIn({ rx: (left[0]?.rx ?? 0) * k }),
    countSize: within(Math.round((12 * inner) / AYO_MAP.designWidth), 12, 20),
  };
}

type AyoLayout = ReturnType<typeof ayoLayout>;

/** A pit or a store by its place on the board. */
export const hollowAt = ({ pits, stores }: AyoLayout, place: number): Hollow =>
  (place < 12 ? pits[place]?.hollow : stores[place - 12]) ?? { x: 0, y: 0, rx: 0, ry: 0 };
