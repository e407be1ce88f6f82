/*
 * Checks the swipe arithmetic at and around its limits.
 */
import { expect, it } from 'vitest';
import { placeAfterSwipe, swipeOutcome, swipeTravel } from './swipe';

// At 100 dp, 56 count in full and the other 44 by 0.35, which gives 71.4. At 136 dp the sum
// reaches the maximum of 84.
it.each([
  [40, 40, 0],
  [56, 56, 1],
  [100, 71.4, 1],
  [136, 84, 1],
  [200, 84, 1],
  [-55.9, -55.9, 0],
  [-200, -84, -1],
])('moves a row under a finger at %s dp by %s, and then does %s', (dx, travel, outcome) => {
  expect(swipeTravel(dx, true, true)).toBeCloseTo(travel);
  expect(swipeOutcome(swipeTravel(dx, true, true))).toBe(outcome);
  expect(swipeTravel(dx, dx < 0, dx > 0)).toBe(0); // nothing is there on that side
});

// Speed alone can move on, but not without a direction.
it.each([
  [0, 79, 599, 0],
  [0, -10, -700, 1],
  [0, 120, 0, 0],
  [4, -120, 0, 4],
  [2, 80, 0, 1],
  [2, 0, 900, 2],
])('goes from place %s, after %s dp at %s dp/s, to place %s', (from, dx, speed, to) => {
  expect(placeAfterSwipe(from, 5, dx, speed)).toBe(to);
});
