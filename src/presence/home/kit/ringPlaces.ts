import { hashOf } from '@/hash';
import { within } from '@/within';

/** The rings around the user, in dp, and how far away each of them is. */
export const RING_RADII = [50, 95, 140] as const;
export const RING_LABELS = ['1 KM', '5 KM', '10'] as const;
/** Anybody closer than a kilometre stands here, clear of the user. */
const SELF_CLEAR = 58;
/** The least height of the field. Its centre stays in the middle of that when it grows. */
export const FIELD_HEIGHT = 300;

type Box = { id: string; km: number | null; label: string; /** For somebody who has paused. */ small: boolean };
type Size = { w: number; h: number; hexW: number; hexH: number };
/** Where somebody stands, by the centre of the box around their hexagon and label. */
type RingPlace = Size & { id: string; x: number; y: number };

/** Around the user, and between any two people. */
const ME = { w: 60, h: 66 };
const APART = 8;

const [, MIDDLE, OUTER] = RING_RADII;

export function radiusFor(km: number | null): number {
  if (km === null || !Number.isFinite(km) || km > 10) return OUTER;
  if (km <= 1) return SELF_CLEAR;
  return km <= 5 ? SELF_CLEAR + ((km - 1) / 4) * (MIDDLE - SELF_CLEAR) : MIDDLE + ((km - 5) / 5) * (OUTER - MIDDLE);
}

/** The label's width is estimated, so that places don't wait for a drawing. */
function boxFor({ label, small }: Pick<Box, 'label' | 'small'>): Size {
  const [hexW, hexH] = small ? [32, 36] : [40, 45];
  return { w: Math.max(hexW, Math.ceil(5.9 * label.length + 14)), h: hexH + 4 + 18, hexW, hexH };
}

/** Puts the nearest first, each at an angle of their own, or as little beside and outside it as keeps all apart. */
export function placeRing(boxes: readonly Box[], width: number, height = FIELD_HEIGHT): RingPlace[] {
  const taken: Placed[] = [{ x: width / 2, y: height / 2, ...ME }];
  const isFree = (place: Placed) => !taken.some((other) => clash(place, other));
  return [...boxes]
    .sort((a, b) => (a.km ?? 99) - (b.km ?? 99) || a.id.localeCompare(b.id))
    .map((box) => {
      const size = boxFor(box);
      const under = { x: width / 2, y: fieldHeight(taken, height) + APART + size.h / 2, ...size };
      const place = candidates(box, size, width, height).find(isFree) ?? under;
      taken.push(place);
      return { id: box.id, ...place };
    });
}

/** Six rounds, each further out, and in each of them ever further to both sides. */
function candidates({ id, km }: Box, size: Size, width: number, height: number) {
  const { w, h, hexH } = size;
  const start = hashOf(id) % 360;
  const radius = radiusFor(km);
  return Array.from({ length: 6 * 24 }, (_, i) => {
    const [round, step] = [Math.floor(i / 24), i % 24];
    const degrees = start + (step % 2 === 1 ? -1 : 1) * Math.ceil(step / 2) * 15;
    const angle = (degrees * Math.PI) / 180;
    const out = radius + round * 14;
    const x = width / 2 + Math.cos(angle) * out;
    const y = height / 2 + Math.sin(angle) * out + (h - hexH) / 2; // the hexagon's centre is on the ring
    return { x: within(x, w / 2, width - w / 2), y: within(y, h / 2, height - h / 2), ...size };
  });
}

type Placed = { x: number; y: number; w: number; h: number };

const clash = (a: Placed, b: Placed): boolean =>
  2 * Math.abs(a.x - b.x) < a.w + b.w + APART && 2 * Math.abs(a.y - b.y) < a.h + b.h + APART;

/** A height that holds everybody. */
export const fieldHeight = (places: readonly Placed[], least = FIELD_HEIGHT): number =>
  Math.max(least, ...places.map(({ y, h }) => y + h / 2));
