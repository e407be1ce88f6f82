import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { RouteQueue } from './RouteQueue';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it('holds the steps until there is something to navigate, in their order', () => {
  const went: string[] = [];
  let isReady = false;
  const go = (to: string) => () => {
    if (!isReady) throw new Error('not mounted yet');
    went.push(to);
  };
  const queue = new RouteQueue({ everyMs: 100, forMs: 15_000 });
  queue.add(go('ringing'));
  queue.add(go('audio'));
  vi.advanceTimersByTime(5_000);
  expect([queue.pending, vi.getTimerCount()]).toEqual([2, 1]);
  isReady = true;
  vi.advanceTimersByTime(100);
  expect(went).toEqual(['ringing', 'audio']);
  expect(vi.getTimerCount()).toBe(0);
});

it('drops a step that never works, and then goes on; cleared, it forgets them all', () => {
  const went: string[] = [];
  const fail = () => {
    throw new Error('no such screen');
  };
  const queue = new RouteQueue({ everyMs: 100, forMs: 15_000 });
  queue.add(fail);
  queue.add(() => went.push('audio'));
  vi.advanceTimersByTime(15_000);
  expect(went).toEqual([]);
  vi.advanceTimersByTime(100);
  expect(went).toEqual(['audio']);
  queue.add(fail);
  queue.clear();
  expect([queue.pending, vi.getTimerCount()]).toEqual([0, 0]);
  queue.add(() => went.push('video'));
  expect(went).toEqual(['audio', 'video']);
});
