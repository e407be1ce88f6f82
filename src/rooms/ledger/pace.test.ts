/*
 * Pins down on fake timers how the pace spreads repeated work and how a work that is taken back
 * drops out.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createPace } from './pace';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it('answers the first word at once, and a flood of them every two seconds, the last one too', () => {
  const start = Date.now();
  const ran: [string, number][] = [];
  const pace = createPace(2_000);
  const shown = ['home', 'page'].map((name) => () => void ran.push([name, Date.now() - start]));
  const word = () => shown.map(pace);
  for (let at = 0; at < 3_000; at += 100) {
    word();
    vi.advanceTimersByTime(100);
  }
  // Each work has waited since 2 s under a single entry, so taking back this last ask drops page
  // altogether and only home runs at 4 s.
  const [, gone] = word();
  gone?.();
  vi.advanceTimersByTime(10_000);
  expect(ran.map(([name, at]) => `${name} ${Math.round(at / 1_000)}`)).toEqual([
    'home 0',
    'page 0',
    'home 2',
    'page 2',
    'home 4',
  ]);
});
