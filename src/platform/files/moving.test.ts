/*
 * Runs whileMoving on a fake clock, so that minutes pass at once.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { whileMoving } from './moving';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it('ends a transfer that has moved nothing for a minute, and no other', async () => {
  let move = () => {};
  const stopped = vi.fn<() => void>();
  const transfer = whileMoving((signal, moved) => {
    move = moved;
    signal.addEventListener('abort', stopped);
    return new Promise<never>(() => {}); // doesn't even say that it was stopped
  });
  const end = transfer.catch(String);
  for (let minute = 0; minute < 5; minute++) {
    // One second short of the limit. Five rounds make 295 seconds without a stop, because each
    // call of move starts the minute anew.
    await vi.advanceTimersByTimeAsync(59_000);
    move();
  }
  expect(stopped).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(await end).toContain('timed out');
  expect(stopped).toHaveBeenCalledOnce();

  await whileMoving(async () => 'there');
  // A transfer that ended well must leave no timer behind.
  expect(vi.getTimerCount()).toBe(0);
});
