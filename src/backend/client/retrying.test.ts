import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createCatchingUp } from './retrying';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it('reads again what the network has lost, for half a minute each time', async () => {
  const read = vi.fn<() => Promise<string>>().mockRejectedValue(new TypeError('Failed to fetch'));
  const take = vi.fn<(answer: string) => void>();
  const missed = createCatchingUp(read, take, 'test');
  missed.read();
  await vi.advanceTimersByTimeAsync(300_000);
  expect(read).toHaveBeenCalledTimes(6);
  read.mockRejectedValueOnce(new TypeError('Failed to fetch')).mockResolvedValue('new');
  missed.read(); // the phone is back online, but not for good
  await vi.advanceTimersByTimeAsync(300_000);
  expect([read.mock.calls.length, take.mock.calls]).toEqual([8, [['new']]]);
});

it('takes nothing and asks nothing once it is stopped, until it is to read anew', async () => {
  const ends: ((answer: string | Error) => void)[] = [];
  const read = vi.fn<() => Promise<string>>(
    () => new Promise((resolve, reject) => ends.push((end) => (end instanceof Error ? reject(end) : resolve(end)))),
  );
  const take = vi.fn<(answer: string) => void>();
  const missed = createCatchingUp(read, take, 'test');
  for (const end of ['old', new TypeError('Failed to fetch')]) {
    missed.read();
    missed.stop();
    ends.pop()?.(end);
    await vi.advanceTimersByTimeAsync(60_000);
  }
  expect([read.mock.calls.length, take.mock.calls]).toEqual([2, []]);
  missed.read();
  ends.pop()?.('new');
  await vi.advanceTimersByTimeAsync(0);
  expect(take.mock.calls).toEqual([['new']]);
});
