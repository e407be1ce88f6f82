import { expect, it, vi } from 'vitest';

it.each([
  [0, 0.5],
  [0.5, 1],
  [0.9999, 1.4999],
])('waits longer after each failure, a phone that draws %s as it starts %s times as long', async (drawn, pace) => {
  vi.resetModules();
  vi.spyOn(Math, 'random').mockReturnValueOnce(drawn);
  const { retryDelay, socketDelay } = await import('./retry');
  const waits = [1_000, 1_000, 2_000, 16_000, 30_000, 30_000].map((ms) => ms * pace);
  expect([-1, 0, 1, 4, 5, 5_000].map(retryDelay)).toEqual(waits);
  expect(socketDelay(1)).toBe(1_000 * pace);
});
