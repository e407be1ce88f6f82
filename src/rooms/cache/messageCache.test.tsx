/*
 * Puts the cache through its exported calls as a signed-in user, and reads its tables directly
 * where an answer would hide what is still stored or a read would delete it. Each test begins as
 * `ada` with an empty database, since `arrive` runs before it. The calls take turns inside the
 * cache, so awaiting a later one also waits for the work queued before it. Some tests load the
 * module a second time to stand for a restart, others break the database to see that the calls
 * answer as if nothing were kept.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { setOwner } from '@/backend/data/owner';
import { toMessage } from '@/backend/models/message';
import { deleteDatabases, openDatabase } from '@/platform/kept/database';
import { storage } from '@/platform/kept/storage';
import * as cache from './messageCache';

/** As at a sign-out, with the next person there at once. */
async function arrive(owner: string) {
  // The owner goes first, so that calls still waiting their turn find themselves outdated. The
  // wipe comes before the files are deleted because it also makes the cache forget its open
  // database; the next call then opens a new one.
  setOwner(null);
  await cache.wipeLocalCache();
  await deleteDatabases();
  setOwner(owner);
}
beforeEach(() => arrive('ada'));

/** The cache as the app's next start finds it. */
async function startAgain(): Promise<typeof cache> {
  // A query that was not used before makes the import run the module again, with `opening` and
  // `database` back at null. The first call of that copy therefore opens the database and looks
  // for expired messages once more.
  const again = `./messageCache.ts?${crypto.randomUUID()}`;
  return import(/* @vite-ignore */ again);
}

const START = Date.parse('2026-01-05T09:00:00Z');
const message = (id: string, minute: number, more: Parameters<typeof toMessage>[0] = {}) =>
  toMessage({
    id,
    constellation_id: 'home',
    created_at: new Date(START + minute * 60_000).toISOString(),
    sender_user_id: 'ada',
    ...more,
  });
/**
 * Reading is not neutral here: `readCachedThread` also deletes what has expired in the room and
 * tells the `onGone` listeners.
 */
const ids = async (room = 'home', owner = 'ada') => (await cache.readCachedThread(owner, room)).map(({ id }) => id);

it('keeps the newest 300 messages of a room, also as more come in', async () => {
  // m0 to m300 are one more than the cap, so m0 falls out and `slice(1)` is what stays.
  const thread = Array.from({ length: 301 }, (_, n) => message(`m${n}`, n, { body: `Line ${n} “quoted”` }));
  await cache.replaceCachedThread('ada', 'home', thread);
  await cache.replaceCachedThread('ada', 'work', [message('other', 0)]);
  expect(await cache.readCachedThread('ada', 'home')).toEqual(thread.slice(1));
  // m2 takes the place of its older copy and m302 is new, which makes 301 rows. The oldest, m1,
  // goes; m2 now leads, followed by m3 to m300 and m302, 299 in number. The other room is counted
  // on its own and keeps its older message.
  await cache.upsertCachedMessages('ada', 'home', [message('m302', 302), message('m2', 2, { body: 'Changed' })]);
  const [second, ...rest] = await cache.readCachedThread('ada', 'home');
  expect([second?.body, rest.length, rest.at(-1)?.id]).toEqual(['Changed', 299, 'm302']);
  expect(await ids('work')).toEqual(['other']);
});

it('deletes what has expired, when the room is read and when the app starts', async () => {
  // Only the date is faked. Timers go on as usual, so that nothing the database waits for stands
  // still.
  vi.useFakeTimers({ toFake: ['Date'], now: START });
  const kept = [message('a', 0), message('b', 1, { expires_at: '2026-01-05 09:30:00+00' })];
  for (const room of ['home', 'work']) await cache.replaceCachedThread('ada', room, kept);
  await cache.saveCachedReactions('ada', 'work', ['b'], [reaction('b', 'noor')]);
  expect(await ids()).toEqual(['a', 'b']);
  const expired = vi.fn<(messageIds: readonly string[]) => void>();
  cache.onGone(expired);
  // 1,800,000 ms are 30 minutes, so it is 09:30 to the millisecond, the very end of `b`. A message
  // whose end equals the present counts as expired.
  vi.setSystemTime(START + 1_800_000);
  expect(await ids()).toEqual(['a']);
  expect(expired.mock.calls).toEqual([[['b']]]);
  const db = await openDatabase('velmora-cache.db');
  const stored = () => db.all('select room_id, id from cached_messages_v1 order by room_id, id');
  const [home, ...work] = [
    { room_id: 'home', id: 'a' },
    { room_id: 'work', id: 'a' },
    { room_id: 'work', id: 'b' },
  ];
  // Only `home` was read since, so the expired copy in `work` is still there until a start clears
  // all rooms.
  expect(await stored()).toEqual([home, ...work]);

  const nextRun = await startAgain();
  // Opening the database queues the clearing behind this first call without waiting for it. The
  // second call stands behind the clearing, so once it has answered, the tables can be checked.
  await nextRun.readCachedList('ada', 'rooms');
  await nextRun.readCachedList('ada', 'rooms'); // it tidies up after the first call, which shows something
  expect(await stored()).toEqual([home, work[0]]);
  expect(await db.all('select * from cached_reactions_v1')).toEqual([]);
  vi.useRealTimers();
});

const reaction = (messageId: string, userId: string, emoji = '👍') => ({ messageId, userId, emoji, createdAt: 'now' });

it('keeps the reactions of the messages it has', async () => {
  await cache.replaceCachedThread('ada', 'home', [message('a', 0), message('b', 1)]);
  // Only the first two come back. The last one belongs to a message that is not stored, and the
  // insert takes reactions to stored messages only.
  const first = [reaction('a', 'noor'), reaction('b', 'ada'), reaction('b', 'noor', ''), reaction('gone', 'ada')];
  await cache.saveCachedReactions('ada', 'home', ['a', 'b', 'gone'], first);
  expect(await cache.readCachedReactions('ada', 'home')).toEqual(first.slice(0, 2));
  // An empty answer for `b` removes what was kept for `b`. The reaction to `a` stays, because `a`
  // is not among the ids asked about.
  await cache.saveCachedReactions('ada', 'home', ['b'], []);
  expect(await cache.readCachedReactions('ada', 'home')).toEqual([reaction('a', 'noor')]);
  // Replacing the thread drops message `a` but leaves its reaction in the table. The next save in
  // this room sweeps it out, although it names only `b`.
  await cache.replaceCachedThread('ada', 'home', [message('b', 1)]);
  await cache.saveCachedReactions('ada', 'home', ['b'], []);
  const db = await openDatabase('velmora-cache.db');
  expect(await db.all('select * from cached_reactions_v1')).toEqual([]);
});

it('forgets rooms that the user has left, and people whom they have blocked', async () => {
  const talk = [
    message('a', 0),
    message('n', 1, { sender_user_id: 'noor' }),
    message('s', 2, { sender_user_id: null }),
  ];
  for (const room of ['home', 'work']) {
    await cache.replaceCachedThread('ada', room, talk);
    await cache.saveCachedReactions('ada', room, ['a', 'n'], [reaction('a', 'noor'), reaction('n', 'ada')]);
    await cache.saveCachedList('ada', cache.peopleOf(room), [room]);
  }
  await cache.saveCachedList('ada', 'rooms', ['home', 'work']);
  const gone: string[] = [];
  cache.onGone((messageIds) => void gone.push(...messageIds));
  // This takes noor's message, her reaction to `a` and ada's reaction to `n`. The message without
  // a sender stays, since null equals no id in SQL.
  await cache.dropCachedSender('ada', 'noor');
  expect([await ids(), await cache.readCachedReactions('ada', 'home')]).toEqual([['a', 's'], []]);

  await cache.keepOnlyRooms('ada', ['home']);
  // Listeners hear of each deleted row, so `n` comes twice, once per room. After that come the two
  // messages left in `work`.
  expect(gone).toEqual(['n', 'n', 'a', 's']);
  const lists = [cache.peopleOf('home'), cache.peopleOf('work'), 'rooms'];
  expect([await ids(), await ids('work')]).toEqual([['a', 's'], []]);
  expect(await Promise.all(lists.map((name) => cache.readCachedList('ada', name)))).toEqual([
    ['home'],
    null,
    ['home', 'work'],
  ]);
  // With no room to keep, `not in` an empty list holds for every row, so all rooms go. `rooms` has
  // no colon in its name and is therefore spared, whatever it contains.
  await cache.keepOnlyRooms('ada', []);
  expect([await ids(), await cache.readCachedList('ada', 'rooms')]).toEqual([[], ['home', 'work']]);
});

it('stores and shows nothing of whoever is not signed in any more', async () => {
  await cache.replaceCachedThread('ada', 'home', [message('a', 0)]);
  // Not awaited, so that the sign-out comes while this call is waiting or at work. It must still
  // resolve, and leave nothing behind for either person.
  const late = cache.upsertCachedMessages('ada', 'home', [message('b', 1)]);
  await arrive('noor');
  await late;
  await cache.upsertCachedMessages('ada', 'home', [message('c', 2)]);
  await cache.upsertCachedMessages('noor', 'home', [message('n', 3)]);
  expect([await ids(), await ids('home', 'noor')]).toEqual([[], ['n']]);
  await arrive('ada');
  expect(await ids()).toEqual([]);
});

it('does without a database that does not open, until the account goes', async () => {
  const report = vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(storage, 'write').mockRejectedValueOnce(new Error('The phone is full.'));
  await cache.upsertCachedMessages('ada', 'home', [message('a', 0)]);
  await cache.saveCachedList('ada', 'rooms', ['home']);
  expect([await ids(), await cache.readCachedList('ada', 'rooms')]).toEqual([[], null]);
  // Four calls, one report: the failed opening is remembered as finished, so the later calls
  // neither try again nor complain. The wipe in `arrive` forgets it, and noor's first call opens
  // anew.
  expect(report).toHaveBeenCalledTimes(1);
  await arrive('noor');
  await cache.upsertCachedMessages('noor', 'home', [message('n', 0)]);
  expect(await ids('home', 'noor')).toEqual(['n']);
  vi.restoreAllMocks();
});

it('begins anew when the file turns out to be damaged later on', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  await cache.saveCachedList('ada', 'rooms', ['home']);
  expect(await cache.readCachedList('ada', 'rooms')).toEqual(['home']);
  const db = await openDatabase('velmora-cache.db');
  // Points the table at a page that the file doesn't have, and makes SQLite read its schema again.
  // The next query on the list fails as on a damaged file, upon which the cache renews the file
  // and lets the following call open it in the same run.
  await db.exec(`
    pragma writable_schema = on;
    update sqlite_schema set rootpage = 9999 where name = 'cached_lists';
    pragma writable_schema = reset;
  `);
  expect(await cache.readCachedList('ada', 'rooms')).toBeNull();
  await cache.saveCachedList('ada', 'rooms', ['work']);
  expect(await cache.readCachedList('ada', 'rooms')).toEqual(['work']);
  vi.restoreAllMocks();
});

it('begins anew with the next start when the file is damaged', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const db = await openDatabase('velmora-cache.db');
  // `create table if not exists` accepts this table, but the index then asks for columns that it
  // lacks, so the opening fails. The file is renewed at once, yet this run goes on without a
  // database; only the next start opens the new file.
  await db.exec('create table cached_messages_v1 (torn)');
  await db.close();
  await cache.saveCachedList('ada', 'rooms', ['home']);
  expect(await cache.readCachedList('ada', 'rooms')).toBeNull();
  const nextRun = await startAgain();
  await nextRun.saveCachedList('ada', 'rooms', ['home']);
  expect(await nextRun.readCachedList('ada', 'rooms')).toEqual(['home']);
  vi.restoreAllMocks();
});
