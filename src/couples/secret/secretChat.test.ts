import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { createListeners } from '@/listeners';
import { createSecretChat } from './secretChat';
import { createPhone, createServer, seeded, sqliteLoads } from './service/phones.fake';

const ROOM = '5a1f0c3e-0000-4000-8000-000000000001';
const ada = { userId: '0a000000-0000-4000-8000-000000000000', name: 'Ada' };
const noor = { userId: '0b000000-0000-4000-8000-000000000000', name: 'Noor' };

beforeAll(() => sqliteLoads); // it takes real time
beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});
const settle = () => vi.advanceTimersByTimeAsync(1); // lines stand by their time

async function two() {
  const random = seeded(4);
  const server = createServer();
  Object.defineProperty(server, 'clock', { get: () => Date.now(), set: () => {} });
  const rings = new Set<() => void>();
  const online = createListeners();
  const open = (who: typeof ada, partner: typeof ada, { service } = createPhone(who.userId, server, random)) => {
    const listen = (_: string, ring: () => void) => {
      rings.add(ring);
      return () => void rings.delete(ring);
    };
    const chat = createSecretChat(
      { service, listen, onBackOnline: online.add },
      { me: who.userId, room: ROOM, partner },
    );
    const shown = () => chat.state.get().lines?.map(({ body }) => body);
    /** The same phone, on which the screen is opened anew. */
    const reopen = () => open(who, partner, { service } as ReturnType<typeof createPhone>);
    return { ...chat, shown, reopen };
  };
  const [hers, theirs] = [open(ada, noor), open(noor, ada)];
  const arrive = async () => {
    rings.forEach((ring) => ring());
    await settle();
  };
  hers.start()();
  await settle();
  const leave = theirs.start();
  await settle();
  const leaveHers = hers.start();
  await settle();
  return { server, hers, theirs, leave, leaveHers, arrive, rings, online };
}

it('counts from when a text was first seen, and takes it away on each phone in its time', async () => {
  const { hers, theirs, leave, arrive, rings } = await two();
  await hers.pickTimer(5);
  leave();
  expect(rings.size).toBe(1);
  await hers.write('Soon gone');
  await settle();
  await vi.advanceTimersByTimeAsync(4_900);
  expect(hers.shown()).toContain('Soon gone');
  await vi.advanceTimersByTimeAsync(200);
  expect(hers.shown()).toEqual(['You set disappearing messages to 5 seconds.']);

  const leaveAgain = theirs.start();
  await arrive();
  expect(theirs.state.get().timer).toBe(5);
  await vi.advanceTimersByTimeAsync(3_000);
  leaveAgain();
  theirs.start(); // seeing it again doesn't give it more time
  await vi.advanceTimersByTimeAsync(1_900);
  expect(theirs.shown()).toContain('Soon gone');
  await vi.advanceTimersByTimeAsync(200);
  expect(theirs.shown()).toEqual(['Ada set disappearing messages to 5 seconds.']);
  expect(vi.getTimerCount()).toBe(0); // nothing else is going to end
});

it('shows texts at once, says which were not sent, and sends each once', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  const { server, hers, theirs, arrive } = await two();
  const unsent = () => hers.state.get().lines?.flatMap(({ body, isUnsent }) => (isUnsent ? body : []));
  const loseAnswer = () => {
    server.answer = () => {
      server.answer = () => {};
      throw new Error('lost');
    };
  };
  const { readKey } = server;
  server.readKey = () => {
    throw new Error('lost');
  };
  await hers.write('One');
  expect([unsent(), hers.state.get().isSending]).toEqual([['One'], true]);
  await settle();
  await hers.write('Two');
  await settle();
  expect([unsent(), hers.state.get().isSending]).toEqual([['One', 'Two'], false]);
  expect(hers.state.get().error).toBe("Your message didn't send. Check your connection and try again.");
  server.readKey = readKey;
  loseAnswer();
  await hers.sendAgain();
  expect(unsent()).toEqual(['One', 'Two']);
  await arrive();
  await vi.advanceTimersByTimeAsync(10_000);
  expect([unsent(), hers.state.get().error]).toEqual([[], null]);
  await arrive();
  expect([hers.shown(), theirs.shown()?.toSorted()]).toEqual([
    ['One', 'Two'],
    ['One', 'Two'],
  ]);

  loseAnswer();
  await hers.pickTimer(60);
  await hers.pickTimer(60);
  await arrive();
  const changed = 'set disappearing messages to 1 minute.';
  expect([hers.shown()?.slice(2), theirs.shown()?.slice(2)]).toEqual([[`You ${changed}`], [`Ada ${changed}`]]);
});

it('shows what is on the phone without a network, and the rest once it is back', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {}); // reports
  const { server, hers, theirs, leave, arrive, online } = await two();
  await hers.write('Still here');
  await settle();
  await arrive();
  leave();
  await hers.write('On its way');
  await settle();
  const { readKey } = server;
  server.readKey = () => {
    throw new Error('lost');
  };
  const again = theirs.reopen();
  again.start();
  await settle();
  expect([again.shown(), again.state.get().status]).toEqual([['Still here'], null]);
  expect(again.state.get().error).toBe("Your secret chat didn't load. Check your connection and try again.");
  server.readKey = readKey;
  online.tell();
  await settle();
  expect([again.shown(), again.state.get().error]).toEqual([['Still here', 'On its way'], null]);

  server.readKey = () => {
    throw new Error('lost');
  };
  const later = again.reopen();
  later.start();
  await settle();
  expect(later.state.get().status).toBeNull();
  server.readKey = readKey;
  await vi.advanceTimersByTimeAsync(10_000); // one request alone was lost, so nothing tells that it would work again
  expect(later.state.get()).toMatchObject({ status: { kind: 'ready' }, error: null });
});

it('lets whoever comes first write once the other one has come too', async () => {
  const random = seeded(7);
  const server = createServer();
  const open = (who: typeof ada, partner: typeof ada) => {
    const { service } = createPhone(who.userId, server, random);
    const nothing = () => () => {};
    return createSecretChat(
      { service, listen: nothing, onBackOnline: nothing },
      { me: who.userId, room: ROOM, partner },
    );
  };
  const hers = open(ada, noor);
  const leave = hers.start();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(hers.state.get().status?.kind).toBe('waiting');
  open(noor, ada).start();
  await vi.advanceTimersByTimeAsync(5_000);
  expect(hers.state.get().status?.kind).toBe('ready');
  leave();
  expect(vi.getTimerCount()).toBe(0);
});

it('takes in what somebody wrote before they signed out', async () => {
  const { server, hers, theirs, leaveHers } = await two();
  leaveHers();
  await theirs.write('Good night');
  await settle();
  server.keys.delete(noor.userId);
  hers.start();
  await settle();
  expect([hers.shown(), hers.state.get().status]).toEqual([['Good night'], { kind: 'waiting' }]);
});

it('takes older lines on top of the newest, and keeps them when new ones come', async () => {
  const line = (at: number) => ({ id: `${at}`, who: 'me', body: `${at}`, at, ttl: 0, expiresAt: null }) as const;
  const all = Array.from({ length: 8 }, (_, at) => line(at));
  const readChat = async (_: string, __: string, before?: { at: number }) => ({
    lines: all.filter(({ at }) => at < (before?.at ?? 99)).slice(-3),
    timer: 0,
  });
  const service = { ...createPhone(ada.userId, createServer(), seeded(1)).service, readChat };
  const chat = createSecretChat(
    { service, listen: () => () => {}, onBackOnline: () => () => {} },
    { me: ada.userId, room: ROOM, partner: noor },
  );
  const shown = () => chat.state.get().lines?.map(({ at }) => at);
  chat.start();
  await settle();
  expect(shown()).toEqual([5, 6, 7]);
  await Promise.all([chat.readOlder(), chat.readOlder()]);
  expect(shown()).toEqual([2, 3, 4, 5, 6, 7]);
  all.push(line(8));
  chat.start();
  await settle();
  expect(shown()).toEqual([2, 3, 4, 5, 6, 7, 8]);
});

it('takes each text away in its own time, whatever stays longer', async () => {
  const { hers } = await two();
  await hers.pickTimer(5);
  await hers.write('Soon gone');
  await settle();
  await hers.pickTimer(60);
  await hers.write('Gone later');
  await settle();
  await vi.advanceTimersByTimeAsync(5_100);
  expect(hers.shown()).not.toContain('Soon gone');
  expect(hers.shown()).toContain('Gone later');
});
