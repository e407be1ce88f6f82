/*
 * Runs private lines and row feeds through joins, failures, lost networks and pauses in the
 * background, on fake timers and a fake socket. Each test loads the app's modules anew, then
 * drives them from outside: `network` decides how joins are answered and when the connection
 * drops, and `phone` tells of the front and of the network. What counts is how often a channel is
 * asked for, which statuses and gaps the callers hear, and that nothing is left behind after
 * closing.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { LineStatus } from '@/backend/realtime/privateLine';
import type { Network } from '@/platform/device/network.types';
import { type FakeNetwork, fakeNetwork } from './network.fake';

/**
 * Hoisted, because the mocks below are moved above the imports and need it there. The two `tell`
 * functions do nothing until the app's modules put their listeners in.
 */
const phone = vi.hoisted(() => ({
  isInFront: true,
  tell: (() => {}) as (isInFront: boolean) => void,
  tellNetwork: (() => {}) as Parameters<Network['watch']>[1],
}));
vi.mock('@/platform/background/foreground', () => ({
  isInFront: () => phone.isInFront,
  // Only the latest listener is kept, so modules loaded for an earlier test are no longer told
  // once new ones listen.
  onFrontChange: (listener: typeof phone.tell) => void (phone.tell = listener),
}));
vi.mock('@/platform/device/network', () => ({
  network: { watch: (_: string, listener: typeof phone.tellNetwork) => void (phone.tellNetwork = listener) },
}));

const INBOX = 'typing:home@ada';
const TOPIC = `realtime:${INBOX}`;
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);

async function bringToFront(isInFront: boolean) {
  // Set before the listener is told, so that code which asks `isInFront` from within it gets the
  // new answer.
  phone.isInFront = isInFront;
  phone.tell(isInFront);
  await pass(10);
}

async function start() {
  // Channels and waits of one test must not reach the next. The imports come after the stubs of
  // `beforeEach`, so whatever the modules read while loading is already in place.
  vi.resetModules();
  vi.spyOn(Math, 'random').mockReturnValue(0.5); // a phone that waits as long as they do on average
  const { supabase } = await import('@/backend/client/supabase');
  const { privateLine } = await import('./privateLine');
  const { followRows } = await import('./rowFeed');
  return { supabase, privateLine, followRows };
}

let network: FakeNetwork;
let app: Awaited<ReturnType<typeof start>>;
let reported: unknown[][];

beforeEach(async () => {
  vi.useFakeTimers();
  phone.isInFront = true;
  network = fakeNetwork();
  vi.stubGlobal('WebSocket', network.Socket);
  vi.stubEnv(
    'APP_MANIFEST',
    JSON.stringify({ extra: { supabaseUrl: 'http://backend.invalid', supabaseAnonKey: 'key' } }),
  );
  // This is the spy's own list of calls, which goes on filling during the test.
  reported = vi.spyOn(console, 'error').mockImplementation(() => {}).mock.calls;
  app = await start();
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

const followMessages = (onRow = vi.fn<(row: unknown) => void>(), onGap = vi.fn<() => void>(), onJoin?: () => void) => ({
  onRow,
  onGap,
  stop: app.followRows({
    name: 'messages:home',
    table: 'messages',
    changes: ['INSERT', 'UPDATE'],
    onRow,
    onGap,
    onJoin,
  }),
});

it('shares one channel among all listeners of a topic, until the last one closes', async () => {
  const typing = vi.fn<(payload: unknown) => void>();
  const other = vi.fn<(payload: unknown) => void>();
  const first = app.privateLine(INBOX, 'typing', typing);
  await pass(10);
  // The same function a second time, on a channel that has already joined.
  const second = app.privateLine(INBOX, 'typing', typing);
  const third = app.privateLine(INBOX, 'other', other);
  expect(third.status()).toBe('joined');

  network.broadcast(TOPIC, 'typing', { n: 1 });
  await pass(10);
  expect(typing.mock.calls).toEqual([[{ n: 1 }]]); // one function hears a message once
  first.close();
  // Closing twice must not use up the share of `second`, which still hears the next message.
  first.close();
  expect(first.status()).toBe('closed');
  network.broadcast(TOPIC, 'typing', { n: 2 });
  network.broadcast(TOPIC, 'other', { n: 3 });
  await pass(10);
  expect(typing.mock.lastCall).toEqual([{ n: 2 }]);
  expect(other.mock.calls).toEqual([[{ n: 3 }]]);

  second.close();
  third.close();
  await pass(10);
  // Three listeners and two events took a single join.
  expect(network.joins).toEqual([TOPIC]);
  expect(network.joined()).toEqual([]);
  expect(app.supabase.getChannels()).toEqual([]);
});

it.each([0, 1, 5_000])('leaves no channel and no timer when it is closed %s ms into its join', async (ms) => {
  // Another line stays open throughout, so the connection's own timers are in the count before and
  // after, and only those of the closed line could make a difference.
  app.privateLine('ring:home@ada', 'ring', () => {});
  await pass(1_000);
  const timers = vi.getTimerCount();
  network.answer = 'nothing';
  const statuses: LineStatus[] = [];
  const line = app.privateLine(
    INBOX,
    'typing',
    () => {},
    (status) => statuses.push(status),
  );
  if (ms > 0) await pass(ms);
  line.close();
  await pass(0);
  expect(app.supabase.getChannels().map(({ topic }) => topic)).toEqual(['realtime:ring:home@ada']);
  expect(vi.getTimerCount()).toBe(timers);
  // Long enough for a forgotten retry to show itself. Closed at 0 ms, the line may not have asked
  // at all, hence at most one join.
  await pass(60_000);
  expect(network.joins.filter((topic) => topic === TOPIC).length).toBeLessThanOrEqual(1);
  // The caller isn't told of a closing that it asked for itself.
  expect(statuses).toEqual(['joining']);
  expect(reported).toEqual([]);

  network.answer = 'ok';
  const again = app.privateLine(INBOX, 'typing', () => {});
  await pass(10);
  expect(again.status()).toBe('joined');
});

it('tries again after 1 s, doubling to 30 s, and after a success from the start', async () => {
  network.answer = 'error';
  const times: number[] = [];
  const since = Date.now();
  const line = app.privateLine(
    INBOX,
    'typing',
    () => {},
    (status) => {
      if (status === 'joining') times.push(Math.round((Date.now() - since) / 1_000));
    },
  );
  await pass(95_000);
  // The waits are 1, 2, 4, 8, 16, 30 and 30 s, which add up to these times.
  expect(times).toEqual([0, 1, 3, 7, 15, 31, 61, 91]);
  expect(reported[0]?.[0]).toBe('[velmora] line.join typing:');
  network.answer = 'ok';
  // The last try was at 91 s and the next is due at 121 s, so 30 s more from 95 s on are enough.
  await pass(30_000);
  expect(line.status()).toBe('joined');

  network.hangUp();
  expect(line.status()).toBe('retrying');
  // After the success the wait is back at 1 s; a kept one would still be running now.
  await pass(1_100);
  expect(line.status()).toBe('joined');
});

it('hears again as soon as the phone is back online, however long it was away', async () => {
  const { onRow } = followMessages();
  const line = app.privateLine(INBOX, 'typing', () => {});
  await pass(10);
  phone.tellNetwork({ connected: false, reachable: false });
  network.answer = 'error';
  network.hangUp();
  await pass(70_000); // the next try would be in half a minute
  network.answer = 'ok';
  phone.tellNetwork({ connected: true, reachable: true });
  // Far shorter than the wait that was left, so only the news of the network can have brought the
  // join.
  await pass(10);
  expect(line.status()).toBe('joined');
  network.insert('messages', { id: 'm' });
  await pass(10);
  expect(onRow).toHaveBeenCalledOnce();
  const joins = network.joins.length;
  // The retries that were waiting when the network came back must not join a second time.
  await pass(60_000);
  expect(network.joins).toHaveLength(joins);
});

// A pause begins after about 30 s out of front. The last two cases come back just past that mark,
// when the closing may still be going on.
it.each([
  ['a pause', false, 60_000],
  ['a pause out of reach, where nobody answers the closing', true, 60_000],
  ['a return right after the pause began', false, 30_001],
  ['a return before an unanswered closing is over', true, 30_100],
])('lets lines and feeds hear again after %s', async (_, isCut, awayFor) => {
  const heard = vi.fn<(payload: unknown) => void>();
  const statuses: LineStatus[] = [];
  app.privateLine(INBOX, 'typing', heard, (status) => statuses.push(status));
  const feed = followMessages();
  await pass(10);
  expect(feed.onGap).not.toHaveBeenCalled();

  network.isCut = isCut;
  await bringToFront(false);
  await pass(awayFor);
  expect(network.open()).toBe(0);
  network.isCut = false;
  // From here on only the return counts.
  statuses.length = 0;
  feed.onGap.mockClear();
  await bringToFront(true);
  await pass(5_000);

  // One clean join: no failed try in between, and no second one after it.
  expect(statuses).toEqual(['joining', 'joined']);
  expect(feed.onGap).toHaveBeenCalled();
  // A feed's topic ends in a number, so it is matched by pattern, while a line keeps its plain
  // topic.
  expect(network.joined().toSorted()).toEqual([expect.stringMatching(/^realtime:messages:home:\d+$/), TOPIC]);
  network.broadcast(TOPIC, 'typing', {});
  network.insert('messages', { id: 'm' });
  await pass(10);
  // Heard once each: a channel left over from before the pause would deliver them twice.
  expect(heard).toHaveBeenCalledOnce();
  expect(feed.onRow.mock.calls).toEqual([[{ id: 'm' }]]);
});

it('connects nothing during a pause, and joins what was opened meanwhile when it ends', async () => {
  const feed = followMessages();
  await pass(10);
  await bringToFront(false);
  await pass(31_000);
  const line = app.privateLine(INBOX, 'typing', () => {});
  const onJoin = vi.fn<() => void>();
  const late = followMessages(undefined, undefined, onJoin);
  await pass(120_000);
  // A line opened during the pause waits like one that has failed, without opening a connection.
  expect(line.status()).toBe('retrying');
  expect(network.open()).toBe(0);

  await bringToFront(true);
  expect(line.status()).toBe('joined');
  // The late feed had heard nothing before, so its first join is no gap to catch up on.
  expect([onJoin.mock.calls.length, late.onGap.mock.calls.length]).toEqual([1, 0]);
  feed.stop();
  late.stop();
  line.close();
  expect(app.supabase.getChannels()).toEqual([]);
});

it('leaves a sound line alone when the app comes back from a short absence', async () => {
  app.privateLine(INBOX, 'typing', () => {});
  await pass(10);
  await bringToFront(false);
  // Well under the 30 s after which a pause begins, so the first join is the only one.
  await pass(5_000);
  await bringToFront(true);
  expect(network.joins).toEqual([TOPIC]);
});

it('has joined when the service says that it follows the table, and catches up then', async () => {
  // The confirmation that the table is followed comes 3 s late: not there at 2 s, there at 4 s.
  network.followingAfter = 3_000;
  const onJoin = vi.fn<() => void>();
  const { onGap } = followMessages(undefined, undefined, onJoin);
  await pass(2_000);
  expect(onJoin).not.toHaveBeenCalled();
  await pass(2_000);
  expect([onJoin.mock.calls.length, onGap.mock.calls.length]).toEqual([1, 0]);
  network.hangUp();
  await pass(10_000);
  // A drop gives two gaps, one when it happens and one when the feed hears again. `onJoin` is for
  // the first join only.
  expect([onJoin.mock.calls.length, onGap.mock.calls.length]).toEqual([1, 2]);
});

// An error is acted on at once, while silence is given up after about 15 s.
it.each([
  ['error', 100],
  ['nothing', 15_100],
] as const)('replaces a feed whose service says %s of the table', async (following, ms) => {
  network.following = following;
  const onJoin = vi.fn<() => void>();
  const { onGap } = followMessages(undefined, undefined, onJoin);
  await pass(ms);
  expect([onJoin.mock.calls.length, onGap.mock.calls.length]).toEqual([0, 1]);
  network.following = 'ok';
  await pass(1_100);
  // The gap was already told at the failure. The replacement is the first to join, so it calls
  // `onJoin` and adds no second gap.
  expect([onJoin.mock.calls.length, onGap.mock.calls.length]).toEqual([1, 1]);
  await pass(60_000);
  expect(network.joins).toHaveLength(2);
});

it('replaces a feed that fails, and tells its caller to catch up, then and when it hears again', async () => {
  const { onRow, onGap, stop } = followMessages();
  await pass(10);
  expect(onGap).not.toHaveBeenCalled();
  network.hangUp();
  expect(onGap).toHaveBeenCalledTimes(1);
  // The failed channel is gone as soon as the connection drops, before its replacement is due.
  expect(app.supabase.getChannels()).toEqual([]);
  await pass(1_100);
  // Rows may have come between the drop and the new join, so the caller has to catch up again.
  expect(onGap).toHaveBeenCalledTimes(2);
  expect(network.joined()).toHaveLength(1);
  network.insert('messages', { id: 'm' });
  await pass(10);
  expect(onRow).toHaveBeenCalledOnce();

  network.answer = 'error';
  network.hangUp();
  await pass(60_000);
  // Stopped while a retry is waiting, which must not fire afterwards.
  stop();
  const joins = network.joins.length;
  await pass(60_000);
  expect(network.joins).toHaveLength(joins);
  expect(app.supabase.getChannels()).toEqual([]);
});

it('asks for each channel once or twice after ten minutes without network, not for every try before', async () => {
  const line = app.privateLine(INBOX, 'typing', () => {});
  const feed = followMessages();
  await pass(10);
  network.isCut = true;
  network.hangUp();
  await pass(600_000);
  // Forgets what was asked during the cut, so that only joins from the reconnection on are
  // counted.
  network.joins.length = 0;
  network.isCut = false;
  // Longer than the longest wait of 30 s, so both channels have had their turn.
  await pass(40_000);
  expect(line.status()).toBe('joined');
  expect(network.joined()).toHaveLength(2);
  // Two channels, each asked for twice at most.
  expect(network.joins.length).toBeLessThanOrEqual(4);
  feed.stop();
});
