/*
 * Drives the watch with fake timers, a replaced fetch and a connection whose changes the test
 * sends itself. The stub calls `answer` anew at each fetch, so a test that swaps it between steps
 * decides what the next look gets.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { NetworkInfo } from './network.types';
import { watchReachability } from './reachability';

let answer: () => Promise<Response>;

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('fetch', () => answer());
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

function watch() {
  const told: NetworkInfo[] = [];
  let change: (connected: boolean | null) => void = () => {};
  const connection = {
    isConnected: async () => true,
    onChange(listener: typeof change) {
      change = listener;
      return () => {};
    },
  };
  const release = watchReachability(connection, 'https://backend.example', (info) => told.push(info));
  return { told, release, change: (connected: boolean) => change(connected) };
}

it('takes a refusal for an answer, a failing server for none, and asks again', async () => {
  answer = async () => new Response(null, { status: 401 });
  const { told, release } = watch();
  // No time passes, but the waiting promises settle: the connection is read and the first answer
  // told.
  await vi.advanceTimersByTimeAsync(0);
  answer = async () => new Response(null, { status: 502 });
  await vi.advanceTimersByTimeAsync(60_000);
  answer = async () => new Response(null);
  await vi.advanceTimersByTimeAsync(5_000);
  release();
  answer = () => Promise.reject(new Error('offline'));
  // Ten minutes would hold many looks, and a rejected fetch would add a false, so a list that ends
  // in true shows that release stopped them.
  await vi.advanceTimersByTimeAsync(600_000);
  expect(told.map(({ reachable }) => reachable)).toEqual([null, true, false, true]);
});

it('forgets an answer that was asked over an earlier connection', async () => {
  let late: (response: Response) => void = () => {};
  answer = () => new Promise((resolve) => (late = resolve));
  const { told, change } = watch();
  await vi.advanceTimersByTimeAsync(0);
  change(false);
  // A good answer, but asked before the change, so it may not undo the false.
  late(new Response(null));
  await vi.advanceTimersByTimeAsync(0);
  expect(told.at(-1)).toEqual({ connected: false, reachable: false });
});
