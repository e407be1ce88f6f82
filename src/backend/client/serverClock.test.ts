import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { clockOffset, createServerClock } from './serverClock';

const HOUR = 3_600_000;
const start = Date.parse('2026-03-01T12:00:00Z');

beforeEach(() => {
  vi.useFakeTimers({ now: start });
  vi.spyOn(console, 'error').mockReturnValue();
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/** A backend an hour ahead, whose answers take as long as told; `null` is a failure. */
function backend(...delays: (number | null)[]) {
  return vi.fn<() => Promise<string>>(async () => {
    const delay = delays.length > 1 ? delays.shift() : delays[0];
    const time = new Date(Date.now() + HOUR + (delay ?? 0) / 2).toISOString();
    if (delay == null) throw new Error('fetch failed');
    await new Promise((answer) => setTimeout(answer, delay));
    return time;
  });
}

it.each([
  [
    'the quickest answer',
    [
      [1000, 1100, 9000],
      [2000, 2050, 6000],
    ],
    3975,
  ],
  [
    'the first of two equals',
    [
      [0, 10, 105],
      [0, 10, 205],
    ],
    100,
  ],
  ['half a millisecond upwards', [[0, 1, 11]], 11],
  ['half a millisecond upwards below zero', [[0, 1, -10]], -10],
  [
    'nothing of what is no time or went backwards',
    [
      [0, 10, NaN],
      [10, 0, 5],
    ],
    null,
  ],
] as const)('takes %s', (_, samples, offset) => {
  expect(clockOffset(samples.map(([sent, got, server]) => ({ sent, got, server })))).toBe(offset);
});

it('measures once for everyone who asks, and again after ten minutes', async () => {
  const clock = createServerClock();
  const read = backend(400, 40);
  const synced = Promise.all([clock.sync(read), clock.sync(read)]);
  expect(clock.now()).toBe(Date.now());
  await vi.advanceTimersByTimeAsync(1_000);
  await synced;
  expect(clock.now()).toBe(Date.now() + HOUR);
  await vi.advanceTimersByTimeAsync(9 * 60_000);
  await clock.sync(read);
  expect(read).toHaveBeenCalledTimes(3);
  await vi.advanceTimersByTimeAsync(60_000);
  void clock.sync(read);
  expect(read).toHaveBeenCalledTimes(4);
});

it('measures again when the phone was set back', async () => {
  const clock = createServerClock();
  await clock.sync(async () => new Date().toISOString());
  vi.setSystemTime(start - 24 * HOUR);
  await clock.sync(async () => new Date(start).toISOString());
  expect(clock.now()).toBe(start);
});

it('keeps what it knew when a question fails, and tries anew when asked again', async () => {
  const clock = createServerClock();
  const synced = clock.sync(backend(10, null));
  await vi.advanceTimersByTimeAsync(100);
  await synced;
  expect(clock.now()).toBe(Date.now());
  const again = clock.sync(backend(10));
  await vi.advanceTimersByTimeAsync(100);
  await again;
  expect(clock.now()).toBe(Date.now() + HOUR);
});
