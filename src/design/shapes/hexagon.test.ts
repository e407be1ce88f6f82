/*
 * Pins the hexagon's rounding and corner points to exact figures.
 */
import { expect, it } from 'vitest';
import { hexHeight, hexPoints, ringFor } from './hexagon';

it('keeps the ratio at every size, and in a ring', () => {
  expect([20, 40, 56, 0].map(hexHeight)).toEqual([23, 45, 63, 0]);
  // For 44: 44 × 0.055 × 2 = 4.84, rounded to 5, halved to 2.5.
  expect([0, 40, 44, 56, 96].map(ringFor)).toEqual([2, 2, 2.5, 3, 5.5]);
  expect(hexPoints(40, 45)).toBe('20.00,0.00 37.32,11.25 37.32,33.75 20.00,45.00 2.68,33.75 2.68,11.25');
  // Inset 3 across, 3 × 1.13 = 3.39 down.
  expect(hexPoints(56, 63, 3)).toBe('28.00,3.39 49.65,17.45 49.65,45.55 28.00,59.61 6.35,45.55 6.35,17.45');
});
