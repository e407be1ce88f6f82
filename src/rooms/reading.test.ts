/*
 * Checks the two promises of a reading: while open it tries again after a lost connection, though
 * not after a refusal, and of overlapping loads the last one asked for wins. The first test counts
 * calls under fake timers, the second settles promises by hand.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { createReading } from './reading';

afterEach(() => void vi.useRealTimers());

it('reads again what the network has lost, for as long as it is open, but not what was refused', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  vi.spyOn(console, 'error').mockReturnValue();
  const read = vi.fn<() => Promise<string>>().mockResolvedValue('new');
  read.mockRejectedValueOnce(new TypeError('fetch failed'));
  const reading = createReading(read, 'test');
  const close = reading.start();
  await vi.advanceTimersByTimeAsync(1_500); // of any phone
  expect(reading.state.get()).toMatchObject({ answer: 'new', error: null });

  read.mockRejectedValueOnce(new Error('not_allowed'));
  await reading.load();
  await vi.advanceTimersByTimeAsync(60_000);
  read.mockRejectedValueOnce(new TypeError('fetch failed'));
  await reading.load();
  close();
  await vi.advanceTimersByTimeAsync(60_000);
  // The lost first read, its retry, the refused load and the load that was lost just before
  // closing. Neither of the last two was tried again.
  expect(read).toHaveBeenCalledTimes(4);
});

it('shows what was asked for last, and says why it failed', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const answers: ((value: number | Promise<number>) => void)[] = [];
  const reading = createReading(() => new Promise<number>((resolve) => answers.push(resolve)), 'test');
  const both = [reading.load(), reading.load()];
  // The second load is answered first, so the first one's answer comes too late and is dropped.
  answers[1]?.(2);
  answers[0]?.(1);
  await Promise.all(both);
  expect(reading.state.get()).toMatchObject({ answer: 2, error: null });
  const third = reading.load();
  answers[2]?.(Promise.reject(new Error('offline')));
  await third;
  // A failure keeps the last good answer on show beside the error.
  expect(reading.state.get()).toMatchObject({ answer: 2, error: { message: 'offline' } });
});
