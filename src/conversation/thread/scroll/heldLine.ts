import type { DrawnList } from './drawnList';

/** So long after the last move the reader has stopped, and reads. */
const RESTS_MS = 200;

type Held = {
  id: string;
  /** How far under the list's upper edge it stands. */
  below: number;
  animated: boolean;
  isReached: boolean;
  /**
   * The row above what is read. The list itself keeps its first row in place, which is cut by its edge, so only the growth
   * of that one moves what is read.
   */
  cut?: { id: string; height: number };
};

/**
 * Keeps the line in its place that is looked for or read, until the reader moves on: a photo above that loads only now would
 * push it away. `isReading` is false where the list goes elsewhere by itself.
 */
export function createHeldLine(list: DrawnList, isReading: () => boolean) {
  let held: Held | null = null;
  let resting: ReturnType<typeof setTimeout> | undefined;

  function holdRead() {
    if (!isReading()) return;
    const [cut, read] = [list.fromTop(), list.fromTop(1)];
    if (!cut || !read) return;
    held = { id: read.id, below: read.y - list.metrics().offset, animated: false, isReached: true, cut };
  }

  function keep() {
    if (!held?.isReached) return;
    const { id, below, animated, cut } = held;
    if (cut) {
      const height = list.placesOf([cut.id]).get(cut.id)?.height ?? cut.height;
      if (height === cut.height) return;
      held.cut = { ...cut, height };
    }
    const place = list.placesOf([id]).get(id);
    if (place) list.toOffset(place.y - below, animated);
  }

  return {
    /** To be called whenever the list may have grown. */
    keep,
    letGo: () => void (held = null),
    /** The reader moves the list. */
    moved() {
      held = null;
      clearTimeout(resting);
      resting = setTimeout(holdRead, RESTS_MS);
    },
    /** Leads to a message. */
    async lookFor(id: string, below: number, animated: boolean) {
      held = null;
      const index = list.indexOf(id);
      if (index < 0) return;
      const aim: Held = { id, below, animated, isReached: false };
      held = aim;
      await list.toRow(index, below, animated);
      aim.isReached = true;
      keep();
    },
    stop: () => clearTimeout(resting),
  };
}
