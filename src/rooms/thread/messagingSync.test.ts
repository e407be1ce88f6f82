import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createListeners } from '@/listeners';
import { startMessagingSync, type SyncCalls } from './messagingSync';
import type { PassEnd } from './outbox';

const pass = (ms: number) => vi.advanceTimersByTimeAsync(ms);

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** Rooms with something stored, and how the next passes over them end. */
function start(ends: Record<string, PassEnd>) {
  const [backOnline, front, uploads] = [createListeners(), createListeners(), createListeners()];
  const world = {
    ends,
    isOnline: true,
    tried: [] as string[],
    delivered: 0,
    goOnline: backOnline.tell,
    comeToFront: front.tell,
    finishUpload: uploads.tell,
  };
  const calls: SyncCalls = {
    memberIn: (roomId) => (roomId === 'moments' ? undefined : 'me'),
    storedOutboxes: async () => ['moments', ...Object.keys(world.ends)],
    async sendWaiting(roomId) {
      world.tried.push(roomId);
      return world.ends[roomId] ?? 'done';
    },
    async markDeliveredEverywhere() {
      world.delivered++;
    },
    isOnline: () => world.isOnline,
    onBackOnline: backOnline.add,
    onFront: front.add,
    onMore: uploads.add,
  };
  return { world, stop: startMessagingSync(calls) };
}

it('goes on to the next room after a refused message, and ends a pass where the backend is out of reach', async () => {
  const { world } = start({ a: 'failed', b: 'unreachable', c: 'done' });
  await pass(0);
  expect(world.tried).toEqual(['a', 'b']);
  world.ends = { a: 'failed', b: 'done', c: 'done' };
  await pass(3_000);
  expect(world.tried.slice(2)).toEqual(['a', 'b', 'c']);
});

it('gives up after eight failing retries, until something happens', async () => {
  const { world, stop } = start({ a: 'failed' });
  await pass(2_000_000);
  expect(world.tried).toHaveLength(9);
  world.finishUpload();
  await pass(0);
  expect(world.tried).toHaveLength(10);
  world.comeToFront();
  await pass(3_000);
  expect(world.tried).toHaveLength(12);
  stop();
  world.goOnline();
  await pass(2_000_000);
  expect(world.tried).toHaveLength(12);
});

it('waits while offline, and marks all as delivered at most once in five seconds', async () => {
  const { world } = start({ a: 'done' });
  world.comeToFront();
  await pass(5_000);
  expect(world.delivered).toBe(1);
  world.isOnline = false;
  world.tried = [];
  world.comeToFront();
  await pass(0);
  expect([world.delivered, world.tried]).toEqual([2, []]);
  world.isOnline = true;
  world.goOnline();
  await pass(0);
  expect(world.tried).toEqual(['a']);
});
