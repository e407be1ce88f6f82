import { compareCursor, type Cursor, cursorOf, oldestCursor } from '@/backend/models/cursor';
import type { Message } from '@/backend/models/message';
import { compareMessages, dropMessages, findMessage, mergeMessages, placeIn } from '@/backend/models/messageOrder';
import { timeOf } from '@/backend/models/time';
import { visibleMessages } from './disappearing';

/**
 * The messages of an open chat: in order, without a hole, and without those that have expired or were cleared. However
 * long it gets, a change costs what has changed: nothing reads or sorts all of it.
 */
export function createWindow() {
  let messages = mergeMessages([], []);
  /** Where the pages read so far end; null when nothing older is left. What lies beyond would leave a hole. */
  let edge: Cursor | null = null;
  let clearedBefore: string | null = null;
  const expiries = new Map<string, number>();
  let nextExpiry = Infinity;

  const isCleared = (at: string) => timeOf(at) <= timeOf(clearedBefore);
  const isBeyond = (message: Message) => edge !== null && compareCursor(cursorOf(message), edge) < 0;

  function drop(gone: readonly string[]) {
    messages = dropMessages(messages, new Set(gone));
    for (const id of gone) expiries.delete(id);
  }

  const find = (id: string) => findMessage(messages, id);

  return {
    get: () => messages,
    find,
    has: (id: string) => find(id) !== undefined,
    edge: () => edge,
    nextExpiry: () => nextExpiry,

    /** Answers those that were new or have changed. */
    take(incoming: readonly Message[]): Message[] {
      const shown = visibleMessages(incoming, { now: new Date(), clearedBefore });
      const wanted = shown.filter((message) => !isBeyond(message) || find(message.id));
      const before = wanted.map(({ id }) => find(id));
      messages = mergeMessages(messages, wanted);
      const changed = wanted
        .map(({ id }, at) => [find(id), before[at]])
        .flatMap(([now, then]) => (now && now !== then ? [now] : []));
      for (const { id, expiresAt } of changed) {
        const time = timeOf(expiresAt);
        if (Number.isNaN(time)) continue;
        expiries.set(id, time);
        nextExpiry = Math.min(nextExpiry, time);
      }
      return changed;
    },

    /** Says which page is the oldest one read; an empty one when nothing is left before it. */
    endAt(page: readonly Message[]) {
      edge = oldestCursor(page);
      if (edge && isCleared(edge.at)) edge = null;
    },

    /** The ids of what the backend's newest page should hold and doesn't. A page that is not full is all there is. */
    missingFrom(page: readonly Message[], isFull: boolean): string[] {
      const isThere = new Set(page.map(({ id }) => id));
      const oldest = isFull ? oldestCursor(page) : null;
      const [first] = [...page].sort(compareMessages);
      const from = oldest && first ? placeIn(messages, first) : 0;
      // A call stands where it began, which may be before the page, though its row is one of the newest.
      const range = messages.filter((message, at) => at >= from || message.call);
      return range
        .filter((message) => !isThere.has(message.id) && !(oldest && compareCursor(cursorOf(message), oldest) < 0))
        .map(({ id }) => id);
    },

    drop,

    /** Drops what has expired, and answers the ids. */
    expire(now: number): string[] {
      if (now < nextExpiry) return [];
      const gone = [...expiries].filter(([, time]) => time <= now).map(([id]) => id);
      drop(gone);
      nextExpiry = Infinity;
      for (const time of expiries.values()) nextExpiry = Math.min(nextExpiry, time);
      return gone;
    },

    /** Hides everything up to a time for good. Answers whether anything went. */
    clear(before: string | null): boolean {
      if (before === null || isCleared(before)) return false;
      clearedBefore = before;
      if (edge && isCleared(edge.at)) edge = null;
      const gone = messages.filter(({ createdAt }) => isCleared(createdAt));
      drop(gone.map(({ id }) => id));
      return gone.length > 0;
    },
  };
}
