/*
 * Runs createThread against a fake room on fake timers, so that minutes of ticks and catch-ups
 * pass at once. One test draws random events from a seed and compares the end with what the room
 * holds, while the others each stage one situation. Rooms that must be prepared before the start
 * are built in the test itself, the rest come from opened.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { CallLog } from '@/backend/models/callLog';
import { mergeMessages } from '@/backend/models/messageOrder';
import { createThread } from './thread';
import { dice, fakeRoom } from './thread.fake';

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

it.each(Array.from({ length: 12 }, (_, n) => n + 1))(
  'comes to show what the backend holds, whatever happens in whichever order (%i)',
  async (seed) => {
    const chance = dice(seed);
    const { room, calls } = fakeRoom(() => chance(chance(4) === 0 ? 3_000 : 100));
    for (let n = 0; n < 700; n++) room.write();
    // The phone may hold up to 299 of the newest messages. A draw of 0 gives slice(-0), which
    // keeps all 700.
    if (chance(2)) room.kept = room.all().slice(-chance(300));
    // A later event can place a call up to 59_999 ms back. After this minute even such a call
    // began later than the writes above.
    await pass(60_000);
    const thread = createThread('home', calls);
    const close = thread.start();

    const any = () => room.all()[chance(room.all().length)]?.id ?? '';
    const recent = () => room.all().at(-1 - chance(20))?.id ?? '';
    const events = [
      () => room.write(),
      () => room.write(),
      () => room.write({ call: { ...noCall, startedAt: new Date(Date.now() - chance(60_000)).toISOString() } }),
      async () => {
        if (chance(2)) void thread.loadOlder();
        await pass(chance(200));
        for (let n = 0; n < 10; n++) room.edit(any(), { [chance(2) ? 'body' : 'flareId']: `edited ${chance(1_000)}` });
        // A later event may switch the feed off. readChanges reads only the newest page and
        // deletions, so an edit missed further back would never be found.
        await pass(3_000); // of an old one, the feed alone tells
      },
      () => room.takeBack(any()),
      () => thread.addSent({ ...room.write({ senderUserId: 'ada' }), senderUserId: null }),
      async () => {
        room.feed(false);
        // A gap of up to 249 messages is wider than the newest page of 100, so that page alone
        // can't close it and readNew has to read on.
        for (let n = chance(chance(3) === 0 ? 250 : 30); n > 0; n--) room.write();
        room.takeBack(any());
        // In one of three cases the connection is still cut when the feed returns. The catch-up
        // can then fail, and the thread must remember that it is behind.
        room.isCut = chance(3) === 0;
        room.feed(true);
        await pass(chance(4_000));
        room.isCut = false;
      },
      async () => {
        room.feed(false);
        room.edit(recent(), { body: 'edited unheard' });
        room.vanish(recent());
        room.feed(true);
        await pass(40_000); // only the newest page tells of these
      },
      async () => {
        room.isCut = true;
        await pass(chance(4_000));
        room.isCut = false;
        room.comeToFront();
      },
    ];
    for (let n = 0; n < 60; n++) {
      await events[chance(events.length)]?.();
      await pass(chance(chance(3) === 0 ? 2_000 : 50));
    }

    await pass(60_000);
    const shown = thread.state.get().messages;
    const held = mergeMessages([], room.all());
    // Older pages may not be read yet, so what is shown is compared with an equally long tail. An
    // empty list fails, since slice(-0) gives everything held.
    expect(shown).toEqual(held.slice(-shown.length));
    while (thread.state.get().hasOlder) {
      // Not awaited, because the answer may need the fake clock, which moves only in pass.
      void thread.loadOlder();
      await pass(10_000);
    }
    expect(thread.state.get().messages).toEqual(held);
    close();
  },
);

/** An open chat whose first page is in. */
async function opened(count: number) {
  const { room, calls } = fakeRoom();
  for (let n = 0; n < count; n++) {
    room.write();
    await pass(1);
  }
  const thread = createThread('home', calls);
  thread.start();
  await pass(100);
  return { room, calls, thread, shown: () => thread.state.get().messages.map(({ id }) => id) };
}

it.each([0, 5])('reads a chat by itself that was opened without a connection, with %i messages kept', async (count) => {
  const { room, calls } = fakeRoom();
  for (let n = 0; n < 105; n++) room.write();
  await pass(1_000);
  // With 5 kept, these are the oldest of 105, while the newest page holds the last 100. The page
  // doesn't tell that nothing lies between, so the thread drops them rather than risk a hole.
  room.kept = room.all().slice(0, count);
  room.isCut = true;
  const thread = createThread('home', calls);
  thread.start();
  await pass(100);
  const error = count > 0 ? null : "We couldn't load this chat. Try again.";
  expect(thread.state.get()).toMatchObject({ messages: room.kept, loading: false, error, served: false });
  room.isCut = false;
  room.comeToFront();
  await pass(100);
  expect(thread.state.get()).toMatchObject({ error: null, served: true, hasOlder: true });
  expect(thread.state.get().messages).toEqual(room.all().slice(5));
  expect(room.kept).toEqual(room.all().slice(5));
});

it('draws nothing anew for answers that tell nothing new', async () => {
  const { room, thread } = await opened(120);
  const drawn = thread.state.get();
  room.comeToFront();
  await pass(60_000);
  expect(thread.state.get()).toBe(drawn);
  room.write();
  await pass(100);
  expect(thread.state.get().messages[0]).toBe(drawn.messages[0]);
});

it('lets a message go right after its time', async () => {
  const { room, shown } = await opened(1);
  // The timer runs 250 ms after the expiry: this message is still shown at 5_200 ms and gone at
  // 5_300. The next one goes at 9_250, before the check at 9_300.
  room.write({ expiresAt: new Date(Date.now() + 5_000).toISOString() });
  const { id } = room.write({ expiresAt: new Date(Date.now() + 9_000).toISOString() });
  await pass(5_200);
  expect(shown()).toHaveLength(3);
  await pass(100);
  expect(shown()).toEqual([room.all()[0]?.id, id]);
  await pass(4_000);
  expect(shown()).toHaveLength(1);
});

it('keeps nothing readable of a message that was deleted for everyone', async () => {
  const { room, thread } = await opened(1);
  const secret = { body: 'secret', peaks: [5], gif: 'secret', sticker: 'secret', mediaPath: 'secret' };
  const { id } = room.write({ ...secret, kind: 'voice' });
  await pass(20);
  // With the feed off, the check rests on the copy that eraseForEveryone blanks by itself.
  room.feed(false);
  await thread.eraseForEveryone(id);
  expect(thread.state.get().messages[1]).toMatchObject({
    id,
    kind: 'text',
    peaks: null,
    deletedAt: expect.any(String),
  });
  expect(JSON.stringify([thread.state.get(), room.kept])).not.toContain('secret');
});

it('deletes the loaded files of messages that went while the chat was closed', async () => {
  const { room, calls } = fakeRoom();
  const [deleted, vanished, left] = [room.write(), room.write(), room.write()].map(({ id }) => id);
  room.kept = room.all();
  room.files = room.all().map(({ id }) => id);
  // A message taken back leaves a row marked as deleted, a vanished one leaves none. The page
  // isn't full, so whatever it lacks counts as gone.
  room.takeBack(deleted ?? '');
  room.vanish(vanished ?? '');
  createThread('home', calls).start();
  await pass(100);
  expect(room.files).toEqual([left]);
});

it('hides what was cleared and whoever was blocked, here and on the phone, and pages no further back', async () => {
  const { room, thread, shown } = await opened(150);
  const [first, second] = [room.write({ senderUserId: 'sam' }), room.write()];
  await pass(20);
  // The window holds the messages 50 to 149 and the two new ones, 150 and 151. Clearing up to and
  // including 120 leaves 121 to 151, which is 31. The edge at 50 is cleared too, so nothing older
  // is left to read.
  room.clear(room.all()[120]?.createdAt ?? '');
  await pass(20);
  expect(thread.state.get().hasOlder).toBe(false);
  expect(shown()).toHaveLength(31);
  room.block('sam');
  expect(shown()).not.toContain(first.id);
  expect(shown()).toContain(second.id);
  expect(room.kept.map(({ id }) => id)).toEqual(shown());
});

it('marks again what others wrote, and asks again how far they are, with each catch-up', async () => {
  const { room, calls } = fakeRoom();
  const marked = vi.spyOn(calls, 'markDelivered');
  const asked = vi.spyOn(calls, 'roomReceipts');
  room.write();
  createThread('home', calls).start();
  await pass(100);
  expect([marked.mock.calls.length, asked.mock.calls.length]).toEqual([0, 1]);
  room.comeToFront();
  await pass(200);
  expect([marked.mock.calls.length, asked.mock.calls.length]).toEqual([1, 2]);
});

// Ticks come every 8 seconds, and the first one shows the changed receipts within 9_000 ms. If
// reading the people fails then, others stays as it was, so the tick at 16 seconds tries again
// within 17_000.
it.each([
  ['at once when somebody new writes', true, false, 100],
  ['before long when somebody has come who says nothing', false, false, 9_000],
  ['once more when the network has lost that', false, true, 17_000],
])('reads the people again %s', async (_, isWriting, isLost, within) => {
  const { room, calls, thread } = await opened(1);
  if (isLost) vi.spyOn(calls, 'roomPeople').mockRejectedValueOnce(new Error('Network request failed'));
  room.people = [{ memberId: 'sam', userId: 'sam', name: 'Sam', tone: 'sage', role: '', isSelf: false }];
  if (isWriting) room.write({ senderMemberId: 'sam' });
  await pass(within);
  expect(thread.state.get().people).toEqual(room.people);
});

it('keeps the names of those who go, and all of them when the user has to', async () => {
  const { room, thread } = await opened(1);
  const person = (id: string) => ({
    memberId: id,
    userId: id,
    name: id,
    tone: 'sage' as const,
    role: '',
    isSelf: false,
  });
  const shown = () => thread.state.get().people.map(({ name, hasGone }) => (hasGone ? `${name} has gone` : name));
  room.people = [person('sam'), person('noor')];
  await pass(9_000);
  room.people = [person('noor')];
  await pass(9_000);
  expect(shown()).toEqual(['noor', 'sam has gone']);
  // An empty answer is taken to mean that the user is out of the room, so readPeople leaves the
  // list as it was.
  room.people = [];
  await pass(9_000);
  expect(shown()).toEqual(['noor', 'sam has gone']);
});

const noCall: Omit<CallLog, 'startedAt'> = {
  media: 'audio',
  outcome: 'missed',
  cancelled: false,
  busy: false,
  seconds: null,
  group: false,
  caller: null,
  people: [],
};
