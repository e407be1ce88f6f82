/*
 * Checks on fake time how calls of a shared read are bundled. A test holds the answers itself and
 * lets queued promises run with `settle`, so it decides which calls come before a read starts and
 * which while it is under way.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createSharedRead } from './sharedRead';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());
const settle = () => vi.advanceTimersByTimeAsync(0);

function open() {
  // A place in the list tells when its read began, and the length how many reads there were.
  const answers: ((answer: string | Promise<never>) => void)[] = [];
  return { answers, read: createSharedRead(() => new Promise<string>((resolve) => answers.push(resolve))) };
}

it('answers all who ask at once with one read, and all who ask meanwhile with one more', async () => {
  const { answers, read } = open();
  const first = [read(), read()];
  await settle();
  const second = [read(), read(), read()];
  await settle();
  expect(answers).toHaveLength(1);
  answers[0]?.('before');
  expect(await Promise.all(first)).toEqual(['before', 'before']);
  await settle();
  expect(answers).toHaveLength(2);
  answers[1]?.('after');
  expect(await Promise.all(second)).toEqual(['after', 'after', 'after']);
});

it('lets neither a failure nor a silent network hold up the next read', async () => {
  const { answers, read } = open();
  const failed = read();
  await settle();
  answers[0]?.(Promise.reject(new Error('offline')));
  await expect(failed).rejects.toThrow('offline');
  void read();
  await settle();
  void read();
  await vi.advanceTimersByTimeAsync(4_000);
  expect(answers).toHaveLength(2);
  // That makes 5,000 ms, when the patience with the unanswered read ends.
  await vi.advanceTimersByTimeAsync(1_000);
  expect(answers).toHaveLength(3);
});
