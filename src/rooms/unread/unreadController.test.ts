/*
 * Drives the unread controller through calls that stay open until a test settles them, so that
 * each test picks the order in which reads, marks and pushes finish. `open` starts a controller
 * and gives back the questions it has asked so far, and `answer` settles the latest read unless
 * another is named. `kept` is the phone's storage; it outlives a controller, so opening a second
 * one plays a restart. Time is faked, and steps of 1 ms let promise callbacks run.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { BackendError } from '@/backend/client/ask';
import { toMessage } from '@/backend/models/message';
import { toUnreadRow } from '@/backend/models/unread';
import { createStore } from '@/store';
import { createUnreadController, type UnreadFeed } from './unreadController';
import type { Counts } from './unreadState';

const ROOM = '00000000-0000-4000-8000-000000000001';
const OTHER = '00000000-0000-4000-8000-000000000002';
const message = (n: number) => `10000000-0000-4000-8000-00000000000${n}`;
/**
 * The tests need this to pass for a lost connection, since a mark is kept for later only then.
 */
const offline = new BackendError('TypeError: Failed to fetch', '', 0);

/** What the phone keeps between two runs of the app, by name. */
let kept: Record<string, unknown>;
/**
 * Each `open` puts its own controller here, so a test that opens several stops the earlier ones
 * itself.
 */
let stop = () => {};

beforeEach(() => {
  kept = {};
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => {
  // Stopped while the clock it was started under is still the fake one.
  stop();
  vi.useRealTimers();
});

/**
 * A promise that can be settled from outside. Its callback runs at once, so `settle` already holds
 * the real functions when it is spread into the result.
 */
function question<T>() {
  const settle = { resolve: (_answer: T) => {}, reject: (_error: Error) => {} };
  const answer = new Promise<T>((resolve, reject) => Object.assign(settle, { resolve, reject }));
  return { answer, ...settle };
}

/** A controller whose calls wait until the test answers them. */
async function open(counts = createStore<Counts>(new Map()), isAsking = createStore(false)) {
  let feed: UnreadFeed | undefined;
  const reads: ReturnType<typeof question<Counts>>[] = [];
  const marks: (ReturnType<typeof question<void>> & { messageId: string })[] = [];
  const read: string[] = [];
  const controller = createUnreadController(
    'me',
    { counts, isAsking },
    {
      read() {
        const asked = question<Counts>();
        reads.push(asked);
        return asked.answer;
      },
      onRead: (roomId) => void read.push(roomId),
      mark(_roomId, messageId) {
        const mark = { messageId, ...question<void>() };
        marks.push(mark);
        return mark.answer;
      },
      listen(heard) {
        feed = heard;
        return () => (feed = undefined);
      },
      load: async (name) => kept[name],
      // Going through JSON makes a copy, as storage would: later changes to the value don't reach
      // what was kept.
      save: async (name, value) => void (kept[name] = JSON.parse(JSON.stringify(value))),
    },
  );
  controller.start();
  stop = controller.stop;
  await vi.advanceTimersByTimeAsync(1);

  const unread = () => Object.fromEntries([...counts.get().values()].map((row) => [row.roomId, row.unread]));
  // The default is looked up at each call, so it is the read asked for last at that moment. Every
  // row ends with the same message and time, which the test of heard messages builds on.
  async function answer(rows: Record<string, number>, read = reads.at(-1)) {
    const last = { last_id: message(2), last_at: '2025-03-07 10:00:00.1234567+00' };
    const answered = Object.entries(rows).map(([roomId, count]) =>
      toUnreadRow({ room_id: roomId, unread: count, ...last }),
    );
    read?.resolve(new Map(answered.map((row) => [row.roomId, row])));
    await vi.advanceTimersByTimeAsync(1);
  }
  return { controller, counts, isAsking, feed: feed as UnreadFeed, reads, marks, read, unread, answer };
}

it('tells once that a room was read, here or on another phone', async () => {
  const { controller, read, feed, answer } = await open();
  await answer({ [ROOM]: 2, [OTHER]: 1 });
  controller.markRead(ROOM, message(2));
  feed.resync();
  await vi.advanceTimersByTimeAsync(1);
  // The mark has already told of the first room, so its 0 adds nothing. The other falls from 1 to
  // 0 by the answer alone, as when it is read on another phone.
  await answer({ [ROOM]: 0, [OTHER]: 0 });
  expect(read).toEqual([ROOM, OTHER]);
});

it('says whether it waits for an answer, until the last one is there', async () => {
  const { feed, reads, isAsking, answer } = await open();
  // This comes while the first read is open, so a second one follows its answer and the wait goes
  // on. A failure ends the wait too.
  feed.resync();
  await answer({ [ROOM]: 1 });
  expect(isAsking.get()).toBe(true);
  reads[1]?.reject(offline);
  await vi.advanceTimersByTimeAsync(1);
  expect(isAsking.get()).toBe(false);
});

it('asks once for a burst of pushes, and once more for whatever comes while it asks', async () => {
  const { controller, feed, reads, answer } = await open();
  await answer({});
  feed.cursor();
  await vi.advanceTimersByTimeAsync(100);
  // The 150 ms run from the first push, and this second one doesn't put them off: nothing is asked
  // at 149 ms, and one read at 150.
  feed.cursor();
  await vi.advanceTimersByTimeAsync(49);
  expect(reads).toHaveLength(1);
  await vi.advanceTimersByTimeAsync(1);
  expect(reads).toHaveLength(2);
  // Both come while a read is open and together lead to a single further one.
  feed.cursor();
  feed.resync();
  await answer({});
  expect(reads).toHaveLength(3);
  await answer({});
  feed.cursor();
  controller.refresh(); // takes the place of the read that was to come
  await vi.advanceTimersByTimeAsync(1_000);
  expect(reads).toHaveLength(4);
});

it('shows a room as read at once, and lets only an answer from after that count again', async () => {
  const { controller, reads, marks, unread, answer } = await open();
  await answer({ [ROOM]: 4, [OTHER]: 1 });
  controller.refresh();
  await vi.advanceTimersByTimeAsync(1);
  controller.markRead(ROOM, message(1));
  expect(unread()).toEqual({ [ROOM]: 0, [OTHER]: 1 });
  marks[0]?.resolve();
  await vi.advanceTimersByTimeAsync(1);
  // The room's 4 is passed over even though the mark has settled, while the other room's 2 from
  // the same answer is taken.
  await answer({ [ROOM]: 4, [OTHER]: 2 }, reads[1]); // it began before the room was read
  expect(unread()).toEqual({ [ROOM]: 0, [OTHER]: 2 });
  await answer({ [ROOM]: 1, [OTHER]: 2 }, reads[2]);
  expect(unread()).toEqual({ [ROOM]: 1, [OTHER]: 2 });
});

it('waits for the newest of several marks', async () => {
  const { controller, marks, unread, answer } = await open();
  await answer({ [ROOM]: 4 });
  controller.markRead(ROOM, message(1));
  controller.markRead(ROOM, message(2));
  // The second mark is still open, so the answer's 1 doesn't count yet.
  marks[0]?.resolve();
  controller.refresh();
  await vi.advanceTimersByTimeAsync(1);
  await answer({ [ROOM]: 1 });
  expect(unread()).toEqual({ [ROOM]: 0 });
});

it('goes by the backend again when it refuses a mark', async () => {
  const { controller, marks, unread, answer } = await open();
  await answer({ [ROOM]: 4 });
  controller.markRead(ROOM, message(1));
  // A refusal isn't a lost connection, so the mark is dropped and not told again. As none was
  // saved before, storage stays untouched.
  marks[0]?.reject(new BackendError('not_allowed', '42501', 403));
  await vi.advanceTimersByTimeAsync(1);
  await answer({ [ROOM]: 4 });
  expect(unread()).toEqual({ [ROOM]: 4 });
  expect(marks).toHaveLength(1);
  expect(kept.readMarks).toBeUndefined();
});

it('keeps the newest mark of each room while there is no connection, also when the app closes', async () => {
  const first = await open();
  await first.answer({ [ROOM]: 4, [OTHER]: 1 });
  first.controller.markRead(ROOM, message(1));
  first.controller.markRead(ROOM, message(2));
  first.controller.markRead(OTHER, message(3));
  // The newer mark fails first. When the older one fails after it, it must not take the newer
  // one's place in what is kept.
  [1, 0, 2].forEach((index) => first.marks[index]?.reject(offline));
  await vi.advanceTimersByTimeAsync(1);
  expect(kept.readMarks).toEqual([
    [ROOM, message(2)],
    [OTHER, message(3)],
  ]);
  first.controller.stop();

  // Neither entry gives both a room and a message, so both are skipped and the sound ones after
  // them still load.
  kept.readMarks = ['damaged', [ROOM], ...(kept.readMarks as unknown[])];
  const next = await open();
  await next.answer({ [ROOM]: 4, [OTHER]: 1 });
  // The marks left by the earlier run hold both rooms at 0 against the backend's 4 and 1, and are
  // told again.
  expect(next.unread()).toEqual({ [ROOM]: 0, [OTHER]: 0 });
  expect(next.marks.map(({ messageId }) => messageId)).toEqual([message(2), message(3)]);
  next.marks[0]?.resolve();
  next.marks[1]?.reject(offline);
  await vi.advanceTimersByTimeAsync(1);
  expect(kept.readMarks).toEqual([[OTHER, message(3)]]);
  next.feed.resync(); // back online
  await next.answer({ [ROOM]: 0, [OTHER]: 1 });
  expect(next.unread()).toEqual({ [ROOM]: 0, [OTHER]: 0 });
  next.marks[2]?.resolve();
  await vi.advanceTimersByTimeAsync(1);
  // An empty list is written once the last mark is told; otherwise the next start would tell the
  // old one again.
  expect(kept.readMarks).toEqual([]);
  // This read may have begun before the mark was in, so its 1 is ignored. Only the next answer
  // counts.
  await next.answer({ [ROOM]: 0, [OTHER]: 1 }); // asked for beside the mark
  await next.answer({ [ROOM]: 0, [OTHER]: 2 });
  expect(next.unread()).toEqual({ [ROOM]: 0, [OTHER]: 2 });
});

it('changes nothing any more for somebody who has left', async () => {
  const { controller, counts, reads, marks, answer } = await open();
  await answer({ [ROOM]: 4 });
  controller.refresh();
  controller.markRead(ROOM, message(1));
  await vi.advanceTimersByTimeAsync(1);
  controller.stop();
  // A fresh map, compared by identity below: even putting in an equal one after the stop would
  // show.
  const next = new Map();
  counts.set(next);
  marks[0]?.resolve();
  await answer({ [ROOM]: 5 });
  await vi.advanceTimersByTimeAsync(60_000);
  expect(counts.get()).toBe(next);
  expect(reads).toHaveLength(2);
});

it('shows what it knew last time until the backend answers', async () => {
  const first = await open();
  await first.answer({ [ROOM]: 4, [OTHER]: 1 });
  first.controller.markRead(OTHER, message(1));
  first.controller.stop();
  // Entries that name no room are dropped, and the rest of the list is still shown.
  kept.unread = [null, { unread: 9 }, ...(kept.unread as unknown[])];
  const next = await open();
  expect(next.counts.get()).toEqual(first.counts.get());
  expect(next.unread()).toEqual({ [ROOM]: 4, [OTHER]: 0 });
  // An answer replaces all that was known, so a room that it leaves out is gone.
  await next.answer({ [OTHER]: 2 });
  expect(next.unread()).toEqual({ [OTHER]: 2 });
  next.controller.stop();

  // Here storage is slower than the backend, and what it gives must not overwrite the newer
  // answer.
  const slow = question<unknown>();
  kept.unread = slow.answer;
  const last = await open();
  await last.answer({ [OTHER]: 3 });
  slow.resolve([...first.counts.get().values()]);
  await vi.advanceTimersByTimeAsync(1);
  expect(last.unread()).toEqual({ [OTHER]: 3 });
  last.controller.stop();

  // No read is answered here, so opening alone has to clear the expired text out of storage.
  kept.unread = [{ roomId: ROOM, lastKind: 'text', lastBody: 'Burn this', lastExpiresAt: '2020-01-05 09:30:00+00' }];
  await open();
  expect(JSON.stringify(kept.unread)).not.toContain('Burn this');
});

it('tells nobody of an answer that says the same as the last', async () => {
  const { controller, counts, answer } = await open();
  await answer({ [ROOM]: 4, [OTHER]: 1 });
  // Compared by identity: an equal answer keeps the very same map, and when only one room changes,
  // the row of the other stays the same object.
  const before = counts.get();
  controller.refresh();
  await vi.advanceTimersByTimeAsync(1);
  await answer({ [ROOM]: 4, [OTHER]: 1 });
  expect(counts.get()).toBe(before);
  controller.refresh();
  await vi.advanceTimersByTimeAsync(1);
  await answer({ [ROOM]: 4, [OTHER]: 2 });
  expect(counts.get().get(ROOM)).toBe(before.get(ROOM));
});

it('counts the messages that it hears of until an answer does', async () => {
  const { feed, unread, answer } = await open();
  await answer({ [ROOM]: 4 });
  const row = { constellation_id: ROOM, sender_user_id: 'noor', created_at: '2025-03-07T10:01:00Z' };
  // Hears an insert from somebody else unless the test says otherwise.
  const hear = (id: number, change: object = {}, event = 'INSERT') =>
    feed.message(event, toMessage({ id: message(id), ...row, ...change }));
  // From 4, message 1 adds one despite coming twice, then 8 and 5 add one each, which makes 7.
  // Times are compared to the microsecond and then by id: the last digit of message 2 must not
  // make it newer, and 8 comes after 2 within the same moment.
  hear(1);
  hear(1);
  hear(2, { created_at: '2025-03-07T10:00:00.1234569Z' }); // the one that the answer ended with
  hear(8, { created_at: '2025-03-07T10:00:00.123456Z' }); // of the same moment, but after it
  hear(3, { deleted_at: row.created_at });
  hear(4, { sender_user_id: null });
  hear(5);
  expect(unread()).toEqual({ [ROOM]: 7 });
  // The deletion takes one off, and hearing the insert again doesn't bring it back.
  hear(5, { deleted_at: row.created_at }, 'UPDATE');
  hear(5);
  expect(unread()).toEqual({ [ROOM]: 6 });
  // Whoever writes in a room has read it, so the user's own message sets the count to 0.
  hear(6, { sender_user_id: 'me' });
  expect(unread()).toEqual({ [ROOM]: 0 });
  hear(7);
  expect(unread()).toEqual({ [ROOM]: 1 });
  await vi.advanceTimersByTimeAsync(150);
  // The answer takes the place of the 1 counted here; adding the two would give 2.
  await answer({ [ROOM]: 1 });
  expect(unread()).toEqual({ [ROOM]: 1 });
});
