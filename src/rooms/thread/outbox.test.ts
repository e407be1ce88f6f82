import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ATTACH_REFUSED, AttachRefused } from '@/backend/models/attachments';
import type { ChatOutboxItem } from '@/backend/models/chatOutboxItem';
import { toMessage } from '@/backend/models/message';
import { createOutbox, type OutboxCalls } from './outbox';

const offline = () => new Error('Network request failed');
const refusal = () => Object.assign(new Error('new row violates row-level security policy'), { code: '42501' });

/** A phone with its storage, and a backend that answers as a test tells it to. */
function phone(stored: ChatOutboxItem[] = []) {
  const world = {
    stored,
    online: true as boolean | null,
    isCurrent: true,
    /** What has reached the backend, in order. */
    arrived: [] as string[],
    stopped: [] as string[],
    takenBack: [] as string[],
    /** How the next attempts go, by the text; it arrives when nothing is said. */
    failing: new Map<string, (() => Error) | 'lost'>(),
    attempts: [] as [body: string, second: number][],
    backOnline: new Set<() => void>(),
    holds: 0,
  };
  const began = Date.now();
  const calls: OutboxCalls = {
    load: async () => world.stored.map((item) => ({ ...item, state: 'failed', tries: 0 })),
    save: async (items) => void (world.stored = [...items]),
    hold() {
      world.holds++;
      return () => void world.holds--;
    },
    settled: async () => {},
    isOnline: () => world.online,
    onBackOnline(callback) {
      world.backOnline.add(callback);
      return () => void world.backOnline.delete(callback);
    },
    async send({ localId, body }, _member, { turn }) {
      world.attempts.push([body, Math.round((Date.now() - began) / 1_000)]);
      await new Promise((resolve) => setTimeout(resolve, 100));
      const failure = world.failing.get(body);
      if (typeof failure === 'function') throw failure();
      if (body === 'large') await new Promise((resolve) => setTimeout(resolve, 5_000));
      await turn();
      if (!world.arrived.includes(body)) world.arrived.push(body);
      if (failure === 'lost') throw offline();
      return toMessage({ id: localId, body });
    },
    finishUpload: async (item) => item,
    stopUploads: async ({ localId }) => void world.stopped.push(localId),
    async takeBack({ localId }) {
      if (!world.online) throw offline();
      world.takenBack.push(localId);
    },
    dropFiles: async () => {},
    isCurrent: () => world.isCurrent,
  };
  return { world, outbox: createOutbox(calls), otherWindow: () => createOutbox(calls) };
}

let count = 0;
const text = (body: string): ChatOutboxItem => ({
  localId: body,
  kind: 'text',
  body,
  at: new Date(Date.now() + count++).toISOString(),
  state: 'sending',
});
const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);
const bodies = (items: readonly ChatOutboxItem[]) => items.map(({ body }) => body);

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/** An outbox as an open chat has it. */
async function opened(stored?: ChatOutboxItem[]) {
  const { world, outbox } = phone(stored);
  const close = outbox.open();
  outbox.join('me');
  await pass(0);
  return { world, outbox, close };
}

it('tries eight times while online, longer and longer apart, and then once for each time the user asks', async () => {
  const { world, outbox } = await opened();
  world.failing.set('a', offline);
  outbox.add(text('a'));
  await pass(1_000_000);
  expect(world.attempts.map(([, second]) => second)).toEqual([0, 3, 9, 21, 45, 94, 190, 382]);
  expect(outbox.items.get()).toMatchObject([{ state: 'failed', tries: 8 }]);
  outbox.retry('a');
  await pass(1_000_000);
  expect(world.attempts).toHaveLength(9);
  expect(outbox.items.get()).toMatchObject([{ state: 'failed' }]);
});

it.each([7_200_000, 60_000])(
  'waits no longer and keeps the order, although the clock is put back by %i ms',
  async (ms) => {
    const { world, outbox } = await opened();
    world.failing.set('a', offline);
    for (const body of ['a', 'b']) outbox.add(text(body));
    await pass(1_000);
    world.failing.clear();
    vi.setSystemTime(Date.now() - ms);
    outbox.add(text('c'));
    await pass(10_000);
    expect(world.arrived).toEqual(['a', 'b', 'c']);
  },
);

it('counts no try while offline, and sends all in order once back, however the answers get lost', async () => {
  const { world, outbox } = await opened();
  world.online = false;
  for (const body of ['a', 'b', 'c']) {
    world.failing.set(body, offline);
    outbox.add(text(body));
  }
  await pass(1_000_000);
  expect(world.attempts).toEqual([['a', 0]]);
  expect(world.stored).toMatchObject([{ body: 'a', nextAt: Infinity }, { body: 'b' }, { body: 'c' }]);

  world.online = true;
  world.failing = new Map([['b', 'lost']]);
  for (const tell of world.backOnline) tell();
  await pass(2_000);
  expect(world.arrived).toEqual(['a', 'b']); // c waits for b, whose answer was lost
  world.failing.clear();
  await pass(10_000);
  expect(world.arrived).toEqual(['a', 'b', 'c']);
  expect(world.stored).toEqual([]);
});

it('lets a text that the backend refuses hold up nobody, and a file go beside them', async () => {
  const { world, outbox } = await opened();
  world.failing.set('bad', refusal);
  world.failing.set('slow', offline);
  for (const body of ['bad', 'slow', 'later']) outbox.add(text(body));
  outbox.add({ ...text('photo'), kind: 'photo', uri: 'file:///photo.jpg' });
  await pass(1_000);
  expect(world.arrived).toEqual(['photo']);
  expect(world.attempts.map(([body]) => body)).toEqual(['bad', 'photo', 'slow']);
  world.failing.delete('slow');
  await pass(10_000);
  expect(world.arrived).toEqual(['photo', 'slow', 'later']);
  expect(bodies(outbox.items.get())).toEqual(['bad']);
});

it('lets files that were picked together arrive in their order, and waits for none that was given up', async () => {
  const { world, outbox } = await opened();
  const photo = (body: string) => ({ ...text(body), kind: 'photo', uri: 'file:///photo.jpg', pick: 'one' }) as const;
  world.failing.set('lost for good', () => new AttachRefused(ATTACH_REFUSED.fileLocation));
  for (const body of ['lost for good', 'large', 'small']) outbox.add(photo(body));
  outbox.add({ ...photo('alone'), pick: undefined });
  await pass(1_000);
  expect(world.arrived).toEqual(['alone']);
  await pass(10_000);
  expect(world.arrived).toEqual(['alone', 'large', 'small']);
});

it('never tries a refused file again', async () => {
  const { world, outbox, close } = await opened();
  world.failing.set('map', () => new AttachRefused(ATTACH_REFUSED.fileLocation));
  outbox.add({ ...text('map'), kind: 'file', uri: 'file:///map.pdf' });
  await pass(1_000);
  outbox.retry('map');
  for (const tell of world.backOnline) tell();
  close();
  outbox.open();
  await pass(1_000_000);
  expect(world.attempts).toHaveLength(1);
  expect(world.stored).toMatchObject([{ state: 'failed', refused: ATTACH_REFUSED.fileLocation }]);
  outbox.discard('map');
  await pass(0);
  expect(world.stored).toEqual([]);
});

it('sends each message once, whoever works on the room at the same time', async () => {
  const { world, outbox } = phone(['a', 'b', 'c'].map(text));
  const syncing = outbox.pass('me');
  await pass(50); // a is on its way
  const closings = [outbox.open(), outbox.open()];
  outbox.add(text('d'));
  await pass(1_000);
  await syncing;
  expect(world.attempts.map(([body]) => body)).toEqual(['a', 'b', 'c', 'd']);

  outbox.add(text('e'));
  outbox.add(text('f'));
  for (const close of closings) close();
  await pass(50);
  expect(world.holds).toBe(1); // until nothing is on its way any more
  await pass(1_000);
  expect(world.arrived).toEqual(['a', 'b', 'c', 'd', 'e', 'f']);
  expect([world.holds, world.stored, world.backOnline.size]).toEqual([0, [], 0]);
});

it('stores and sends what is added after its chat has closed', async () => {
  const { world, outbox, close } = await opened();
  close();
  await pass(0);
  outbox.add(text('a'));
  await pass(50);
  expect(bodies(world.stored)).toEqual(['a']);
  await pass(1_000);
  expect([world.arrived, world.stored, world.holds]).toEqual([['a'], [], 0]);
});

it('loses nothing when two windows hold something unsent and both close, and sends it once', async () => {
  const { world, outbox, otherWindow } = phone();
  const other = otherWindow();
  const closings = [outbox.open(), other.open()];
  await pass(0);
  outbox.add(text('a'));
  other.add(text('b'));
  outbox.add(text('c'));
  outbox.discard('c');
  other.add(text('d'));
  for (const close of closings) close();
  await pass(0);
  expect(bodies(world.stored).toSorted()).toEqual(['a', 'b', 'd']);

  void otherWindow().pass('me');
  await pass(1_000);
  for (const window of [outbox, other]) {
    window.open();
    window.join('me');
  }
  await pass(1_000);
  expect([world.arrived.toSorted(), world.stored]).toEqual([['a', 'b', 'd'], []]);
});

it('ends a pass at the first failure, and says whether other rooms can be tried', async () => {
  const { world, outbox } = phone(['a', 'b'].map(text));
  world.failing.set('a', refusal);
  const refused = outbox.pass('me');
  await pass(1_000);
  expect(await refused).toBe('failed');
  world.failing.set('a', offline);
  const cut = outbox.pass('me');
  await pass(1_000);
  expect(await cut).toBe('unreachable');
  expect(world.arrived).toEqual([]);
  expect(bodies(world.stored)).toEqual(['a', 'b']);
});

it('takes back a refused file that an earlier attempt had begun to send', async () => {
  const refused = ATTACH_REFUSED.fileUnreadable;
  const { world, outbox } = await opened([
    { ...text('map'), kind: 'file', uri: 'file:///map.pdf', path: 'map', refused },
  ]);
  outbox.discard('map');
  await pass(100);
  expect([world.takenBack, world.stored]).toEqual([['map'], []]);
});

it('takes back a dropped message that may have arrived, as soon as that can be asked', async () => {
  const { world, outbox, close } = await opened();
  world.failing.set('a', 'lost');
  outbox.add(text('a'));
  outbox.add(text('b'));
  outbox.discard('b'); // it was never tried
  await pass(50);
  world.online = false;
  outbox.discard('a'); // it is on its way
  expect(world.stopped).toEqual(['b', 'a']);
  await pass(1_000);
  expect(world.takenBack).toEqual([]);
  close();
  await pass(0);
  expect(world.stored).toMatchObject([{ localId: 'a', body: '', discarded: true }]);
  world.online = true;
  void outbox.pass('me');
  await pass(1_000);
  expect([world.takenBack, world.stored]).toEqual([['a'], []]);
});

it('stores nothing for somebody who has gone', async () => {
  const { world, outbox } = await opened();
  outbox.add(text('a'));
  await pass(50);
  world.isCurrent = false;
  world.stored = [];
  await pass(1_000);
  outbox.add(text('b'));
  await pass(1_000);
  expect([world.stored, world.attempts.length]).toEqual([[], 1]);
});
