/*
 * Holds the places of seeds to fixed numbers, so a change to the hash, the spiral or the spread
 * fails here, and checks how odd counts are cut.
 */
import { expect, it } from 'vitest';
import { jitter, pitSpot, pitSpots, storeSpot, storeSpots } from './seedSpots';

it('lays the seeds of a pit the same way on every phone', () => {
  const chance = [jitter(0, 0), jitter(0, 1), jitter(1, 0), jitter(12, 0)].map((one) => one.toFixed(6));
  expect(chance).toEqual(['0.468014', '0.527348', '0.748554', '0.765869']);
  const spots = [pitSpot(0, 0), pitSpot(11, 15), storeSpot(12, 0), storeSpot(12, 1)];
  expect(spots.map(({ x, y, variant }) => [x.toFixed(6), y.toFixed(6), variant])).toEqual([
    ['0.149442', '0.002861', 1],
    ['0.827742', '0.199186', 4],
    ['0.065865', '0.000000', 1],
    ['-0.380298', '-0.430160', 3],
  ]);
});

it('draws as many seeds as there is room for', () => {
  // 20 is cut to the 16 that fit, 3.7 is rounded down, and -2 and NaN give none.
  expect([20, 3.7, -2, Number.NaN].map((count) => pitSpots(0, count).length)).toEqual([16, 3, 0, 0]);
  expect(storeSpots(12, 48)).toHaveLength(36);
  // One more seed must leave those already lying where they are.
  expect(pitSpots(4, 5)).toEqual(pitSpots(4, 6).slice(0, 5));
});
