import { expect, it } from 'vitest';
import { retryDelay } from './retry';

it.each([
  [-1, 1_000],
  [0, 1_000],
  [1, 2_000],
  [4, 16_000],
  [5, 30_000],
  [5_000, 30_000],
])('waits after %s failures for %s ms', (attempt, delay) => {
  expect(retryDelay(attempt)).toBe(delay);
});
