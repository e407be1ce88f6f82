/*
 * Checks the times and delays that the springs and staggers work out to.
 */
import { expect, it } from 'vitest';
import { dampingRatio, settleMs, springs, staggerOf } from './motionTokens';

it('has springs that come to rest in the times they were chosen for', () => {
  expect(Object.values(springs).map(settleMs)).toEqual([200, 235, 222, 286]);
  expect(dampingRatio(springs.press)).toBeCloseTo(0.976, 3);
});

// 2.9 counts as 2, so 56; 25 is capped at 10, so 280.
it.each([
  [3, 84],
  [2.9, 56],
  [25, 280],
  [-2, 0],
  [NaN, 0],
  [Infinity, 0],
])('lets the entrance at %s wait for %s ms', (index, delay) => {
  expect(staggerOf(index)).toBe(delay);
});
