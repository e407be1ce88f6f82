import { report } from '@/backend/client/report';
import type { Message } from '@/backend/models/message';
import { readUnreadRows, type UnreadRow } from '@/backend/models/unread';
import type { Store } from '@/store';
import { isRealRoom } from '../realRoom';
import { createReadMarks, type MarkCalls } from './readMarks';
import {
  applyAnswer,
  type Counts,
  emptyUnread,
  noteDeleted,
  noteMessage,
  noteRead,
  noteReadSettled,
  type UnreadState,
  viewOf,
} from './unreadState';

/** Messages that come in a burst are asked for once. */
const SETTLE_MS = 150;
const KEPT = 'unread';

/** What a feed tells of. */
export type UnreadFeed = {
  /** A message's row was added or changed. */
  message(event: string, message: Message): void;
  /** There may be something new, and more may follow shortly. */
  cursor(): void;
  /** Something may have been missed. */
  resync(): void;
};

/** Where others see it. */
export type UnreadStores = { counts: Store<Counts>; isAsking: Store<boolean> };

type Calls = MarkCalls & {
  read(): Promise<Counts>;
  /** Nothing is unread in a room any more, wherever it was read. */
  onRead(roomId: string): void;
  /** Tells the feed until released. */
  listen(feed: UnreadFeed): () => void;
};

/**
 * Keeps one user's unread counts, from the backend's answers and from what happens on the phone between them: a room
 * that was read shows nothing unread at once, and no answer from before that brings the old count back.
 */
export function createUnreadController(owner: string, { counts, isAsking }: UnreadStores, calls: Calls) {
  let state = emptyUnread(owner);
  let isOver = false;
  let isReading = false;
  let isAskedAgain = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isServed = false;
  let release = () => {};
  const marks = createReadMarks(calls, (roomId) => {
    put(noteReadSettled(state, roomId));
    request(0);
  });

  function put(next: UnreadState) {
    if (isOver || next === state) return;
    state = next;
    const before = counts.get();
    const view = renewed(before, viewOf(state));
    if (view === before) return;
    counts.set(view);
    for (const [roomId, { unread }] of view) if (unread === 0 && before.get(roomId)?.unread) calls.onRead(roomId);
    void calls.save(KEPT, [...view.values()]);
  }

  /** Until the backend has answered, chats say what they said last time. */
  async function recall() {
    const rows = readUnreadRows(await calls.load(KEPT));
    if (!isServed) put({ ...state, server: new Map(rows.map((row) => [row.roomId, row])) });
  }

  function request(delay: number) {
    if (isOver) return;
    isAsking.set(true);
    if (isReading) {
      isAskedAgain = true;
      return;
    }
    if (timer !== undefined && delay > 0) return;
    clearTimeout(timer);
    timer = setTimeout(run, delay);
  }

  async function run() {
    timer = undefined;
    isReading = true;
    marks.retry();
    const since = state.clock;
    try {
      const answer = await calls.read();
      isServed = true;
      put(applyAnswer(state, since, answer));
    } catch (error) {
      if (!isOver) report(error, 'unread.read');
    }
    isReading = false;
    if (isAskedAgain) {
      isAskedAgain = false;
      request(0);
    } else if (!isOver) isAsking.set(false);
  }

  function markRead(roomId: string, messageId: string) {
    if (isOver || !isRealRoom(roomId)) return;
    put(noteRead(state, roomId));
    marks.add(roomId, messageId);
  }

  return {
    markRead,
    refresh: () => request(0),
    start() {
      release = calls.listen({
        message(event, message) {
          if (event === 'INSERT') put(noteMessage(state, message));
          else if (message.deletedAt) put(noteDeleted(state, message.id));
          else return;
          request(SETTLE_MS);
        },
        cursor: () => request(SETTLE_MS),
        resync: () => request(0),
      });
      request(0);
      void recall();
      void marks.left().then((left) => left.forEach((mark) => markRead(...mark)));
    },
    stop() {
      isOver = true;
      clearTimeout(timer);
      release();
    },
  };
}

/** The new rows; those that say the same as before are the same objects, and if all do, so is the map. */
function renewed(before: Counts, now: Counts): Counts {
  const rows = new Map([...now].map(([roomId, row]) => [roomId, sameOr(row, before.get(roomId))]));
  const held = [...before.values()];
  return rows.size === held.length && [...rows.values()].every((row, index) => row === held[index]) ? before : rows;
}

const sameOr = (row: UnreadRow, held: UnreadRow | undefined): UnreadRow =>
  held && JSON.stringify(held) === JSON.stringify(row) ? held : row;
