/*
 * Checks the two colours at the ends of the ground and the clock that moves them, including that
 * phase 1 equals phase 0.
 */
import { expect, it } from 'vitest';
import { driftColours, driftStops, phaseAt, STILL_PHASE } from './drift';

it.each([
  [0, 'rgb(217, 154, 214)', 'rgb(168, 152, 238)'],
  [STILL_PHASE, 'rgb(135, 112, 212)', 'rgb(114, 63, 144)'],
  [1, 'rgb(217, 154, 214)', 'rgb(168, 152, 238)'],
])('at phase %s runs from %s to %s', (phase, from, to) => {
  expect(driftColours(driftStops('plum'), phase)).toEqual([from, to]);
});

it('moves on twice a second, and starts over after six minutes', () => {
  // Time counts in steps of 500 ms, rounded down: 361,499 still counts as 361,000, and -1 becomes
  // -500, which wraps to 359,500 of 360,000.
  const phases = [361_000, 361_499, 361_500, 720_000, -1].map(phaseAt);
  expect(phases).toEqual([1 / 360, 1 / 360, 1.5 / 360, 0, 359.5 / 360]);
});
