import { type Fields, fieldsOf, listOf, numberOf } from '@/backend/models/fields';
import { createSideLists } from '@/games/party/rounds/sideLists';
import { createStore, toldLater } from '@/store';
import type { DgStroke } from './dgRules';
import type { DgReading } from './drawGuess';

type Drawing = { change: number; strokes: readonly DgStroke[] };
type Pending = DgStroke & { /** It has arrived, so every later reading knows of it. */ isSent: boolean };

const EMPTY: Drawing = { change: 0, strokes: [] };
/** Strokes on their way are numbered from here. */
const PENDING_FROM = 10_000;

function changed({ strokes }: Drawing, fields: Fields): readonly DgStroke[] {
  const [seq, colour, gone] = [numberOf(fields.seq), numberOf(fields.colour), numberOf(fields.gone)];
  if (fields.gone === 'all') return [];
  if (gone !== null) return strokes.filter((stroke) => stroke.seq !== gone);
  if (seq === null) return strokes;
  return [...strokes, { seq, colour: colour ?? 1, pts: listOf(fields.pts).map((each) => numberOf(each) ?? 0) }];
}

/**
 * The drawing of a round. Each change to it is heard and added; it is read only at first and when one was missed. What
 * the user draws shows at once.
 */
export function createDrawing(read: (gameId: string) => Promise<DgReading>) {
  const side = createSideLists<Drawing>(EMPTY, 'draw.strokes');
  const pending = toldLater(createStore<readonly Pending[]>([]));
  const strokes = createStore<readonly DgStroke[]>([]);
  const show = () => strokes.set([...side.shown.get().lists.strokes, ...pending.get()]);
  side.shown.subscribe(show);
  pending.subscribe(show);
  let round = -1;
  let heard = new Map<number, Fields>(); // what can't be added yet, by its change
  let count = 0;
  let isReading = false;
  let sending: Promise<unknown> = Promise.resolve();

  /** Adds what follows on the drawing without a gap. */
  function caughtUp(drawing: Drawing): Drawing {
    let next = drawing;
    for (let fields = heard.get(next.change + 1); fields; fields = heard.get(next.change + 1)) {
      next = { change: next.change + 1, strokes: changed(next, fields) };
    }
    for (const change of heard.keys()) if (change <= next.change) heard.delete(change);
    return next;
  }

  /** The user's own strokes come back as everybody's do. */
  function settle(added: readonly DgStroke[]) {
    const isBack = ({ colour, pts }: Pending) =>
      added.some((stroke) => stroke.colour === colour && String(stroke.pts) === String(pts));
    if (pending.get().some(isBack)) pending.set(pending.get().filter((stroke) => !isBack(stroke)));
  }

  /** What follows on a gap waits for the reading that fills it. */
  const fillGap = () => void (heard.size > 0 && !isReading && side.load());

  async function readAll(gameId: string, mine: number): Promise<Drawing> {
    const newest = Math.max(side.shown.get().lists.change, ...heard.keys());
    const known = new Set(pending.get().filter(({ isSent }) => isSent));
    isReading = true;
    const reading = await read(gameId).finally(() => (isReading = false));
    if (mine !== round) return EMPTY;
    const drawing = caughtUp({ change: reading.change ?? newest, strokes: reading.strokes });
    pending.set(pending.get().filter((stroke) => !known.has(stroke)));
    settle(drawing.strokes);
    fillGap();
    return drawing;
  }

  /** Sends the changes in the order in which they were made. */
  function inTurn(send: () => Promise<void>): Promise<void> {
    const sent = sending.then(send);
    sending = sent.catch(() => {});
    return sent;
  }

  return {
    inTurn,
    shown: side.shown,
    pending,
    /** Both in one, to be drawn. */
    strokes,
    load: side.load,
    stop: side.stop,
    follow(gameId: string, next: number) {
      if (next !== round) {
        round = next;
        heard = new Map();
        pending.set([]);
        side.shown.set({ of: null, lists: EMPTY });
      }
      return side.follow(`${gameId} ${round}`, () => readAll(gameId, next));
    },
    hear(payload: unknown) {
      const fields = fieldsOf(payload);
      const change = numberOf(fields.change);
      const { of, lists } = side.shown.get();
      if (change === null || fields.round !== round || change <= lists.change) return;
      heard.set(change, fields);
      if (of === null) return; // the first reading is under way
      const next = caughtUp(lists);
      const known = new Set(lists.strokes);
      settle(next.strokes.filter((stroke) => !known.has(stroke)));
      side.shown.set({ of, lists: next });
      fillGap();
    },
    /** Shows a stroke while `send` is under way, and takes it off again when that fails. */
    async add(colour: number, pts: readonly number[], send: () => Promise<void>): Promise<void> {
      const stroke: Pending = { seq: PENDING_FROM + count++, colour, pts, isSent: false };
      pending.set([...pending.get(), stroke]);
      try {
        await inTurn(send);
        pending.set(pending.get().map((each) => (each === stroke ? { ...each, isSent: true } : each)));
      } catch (error) {
        pending.set(pending.get().filter((each) => each !== stroke));
        throw error;
      }
    },
  };
}
