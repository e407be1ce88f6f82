/*
 * Plays a room's backend, its feed of changes and the phone's cache in memory, for tests. A test
 * acts through `room`, while the code under test gets `calls`; both work on the same rows, so a
 * write is found by later questions and told by the feed. Delays run on timers and come from
 * `wait`, so answers and feed can cross as they do on a network.
 */
import { compareCursor, cursorOf, MESSAGE_PAGE } from '@/backend/models/cursor';
import { type Message, type ToldMessage, toMessage } from '@/backend/models/message';
import { createListeners } from '@/listeners';
import type { RoomPerson } from '../room';
import type { ThreadCalls } from './threadCalls';

/**
 * The most that one answer of `listMessagesSince` holds.
 */
const PAGE_SINCE = 200;

/** Numbers that look random and are the same in every run. */
export function dice(seed: number) {
  // The seed must not be 0, which would give 0 forever. `dice(1)` called with 10 gives 1, then 4:
  // the seed becomes 48,271, then 182,605,794.
  return (below: number): number => {
    seed = (seed * 48_271) % 2_147_483_647;
    return seed % below;
  };
}

/**
 * A room on a backend, and the way to it. Every question is answered `wait()` ms later, with what was there at some time
 * in between, and the feed tells of changes in their order.
 */
export function fakeRoom(wait: () => number = () => 10) {
  const rows = new Map<string, Message>();
  const feeds = new Set<{ onRow: (message: ToldMessage) => void; onGap: () => void }>();
  const [fronts, clearings, blocks] = [createListeners(), createListeners<[string]>(), createListeners<[string]>()];
  // The time at which the latest change told so far arrives.
  let fedAt = 0;
  let line = 0; // moves on when the feed is cut: what was under way on it never arrives
  let written = 0;
  let micros = 0;

  const sleep = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
  const all = () => [...rows.values()]; // in the order in which they were written

  // Reads between two waits, so a change made during the second is missing from the answer. A cut
  // counts only if it is there after the first wait.
  async function answer<T>(read: () => T): Promise<T> {
    await sleep(wait());
    if (room.isCut) throw new Error('Network request failed');
    const found = read();
    await sleep(wait());
    return found;
  }

  function store(message: Message, before?: Message) {
    rows.set(message.id, message);
    // What is stored while the feed is off isn't told later either; it has to be asked for.
    if (!room.isFed) return;
    // An unchanged body is left out, so a receiver must take undefined as "as before" and null as
    // a body that is gone.
    const told: ToldMessage = { ...message, body: message.body === before?.body ? undefined : message.body };
    const mine = line;
    // No change overtakes an earlier one: if the last arrives at 100 and this one would at 60, it
    // waits until 100 too.
    fedAt = Math.max(fedAt, Date.now() + wait());
    setTimeout(() => {
      if (mine === line) for (const { onRow } of feeds) onRow(told);
    }, fedAt - Date.now());
  }

  const room = {
    isCut: false,
    isFed: true,
    all,
    /** What the phone has kept. */
    kept: [] as Message[],
    /** The messages whose files have been loaded. */
    files: [] as string[],
    people: [] as RoomPerson[],
    clearedBefore: null as string | null,
    write(fields: Partial<Message> = {}): Message {
      // Rises with each write, even within one millisecond: the first then ends in 000
      // microseconds and the next in 001, so no two writes get the same time by default.
      micros = Math.max(micros + 1, Date.now() * 1_000);
      const millis = new Date(Math.floor(micros / 1_000)).toISOString();
      const createdAt = millis.replace('Z', `${String(micros % 1_000).padStart(3, '0')}+00:00`);
      const id = `m${String(written++).padStart(6, '0')}`;
      const sender = { sender_member_id: 'noor', sender_user_id: 'noor' };
      const message = { ...toMessage({ id, body: id, created_at: createdAt, expires_at: null, ...sender }), ...fields };
      store(message);
      return message;
    },
    edit(id: string, fields: Partial<Message>) {
      // An id that isn't there, such as one that vanished, is ignored.
      const held = rows.get(id);
      if (held) store({ ...held, ...fields }, held);
    },
    // The row stays with its `deletedAt`, so `listDeletedSince` can find it, unlike one that
    // vanished.
    takeBack: (id: string) => room.edit(id, { body: null, deletedAt: new Date().toISOString() }),
    /** Goes with its sender's account, which the feed does not tell. */
    vanish: (id: string) => void rows.delete(id),
    // Turning the feed on or off drops what is still under way and tells each listener of a gap.
    feed(isFed: boolean) {
      room.isFed = isFed;
      line++;
      for (const { onGap } of feeds) onGap();
    },
    comeToFront: () => void fronts.tell(),
    clear(before: string) {
      room.clearedBefore = before;
      clearings.tell('home');
    },
    block: blocks.tell,
  };

  const calls: ThreadCalls = {
    stay: () => ({ userId: 'ada', isHere: () => true }),
    readCachedThread: async () => room.kept,
    async replaceCachedThread(_owner, _roomId, messages) {
      room.kept = [...messages];
    },
    async upsertCachedMessages(_owner, _roomId, messages) {
      // A message with a known id replaces the kept one in its place; new ones go to the end,
      // whatever their time.
      room.kept = [...new Map([...room.kept, ...messages].map((message) => [message.id, message])).values()];
    },
    readCachedPeople: async () => [],
    saveCachedPeople: async () => {},
    dropReceivedFiles: async (ids) => void (room.files = room.files.filter((id) => !ids.includes(id))),
    listMessages: () => answer(() => all().slice(-MESSAGE_PAGE)),
    listOlderMessages: (_, before) =>
      answer(() =>
        all()
          .filter((message) => compareCursor(cursorOf(message), before) < 0)
          .slice(-MESSAGE_PAGE),
      ),
    // Takes the oldest matches, not the newest as the lists above do, so that a caller can go on
    // from the last one it got.
    listMessagesSince: (_, since) =>
      answer(() =>
        all()
          .filter((message) => compareCursor(cursorOf(message), { at: since, id: '' }) >= 0)
          .slice(0, PAGE_SINCE),
      ),
    // Compared as times, not as text, since the two may be written differently.
    listDeletedSince: (_, since) =>
      answer(() => all().filter(({ deletedAt }) => deletedAt && Date.parse(deletedAt) >= Date.parse(since))),
    readCleared: () => answer(() => room.clearedBefore),
    roomPeople: () => answer(() => room.people),
    // Answers without a wait, even while the network is cut.
    roomReceipts: async () =>
      room.people.map(({ userId }) => ({ userId, joinedAt: null, delivered: null, read: null, withheld: [] })),
    markDelivered: async () => {},
    noteArrival: () => {},
    async deleteMessageForEveryone(id) {
      room.takeBack(id);
    },
    onMessage(_, onRow, onGap) {
      const feed = { onRow, onGap };
      feeds.add(feed);
      return () => void feeds.delete(feed);
    },
    onPush: () => () => {},
    onPrefsChanged: clearings.add,
    onBlocked: blocks.add,
    isInFront: () => true,
    onFront: fronts.add,
    isOnline: () => !room.isCut,
    // Never calls back, so ending a cut sets nothing going by itself.
    onBackOnline: () => () => {},
  };
  return { room, calls };
}
