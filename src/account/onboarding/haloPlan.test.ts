/*
 * Checks the cover sizing and the halo geometry against fixed numbers.
 */
import { expect, it } from 'vitest';
import { haloPlan, shotIn } from './haloPlan';

// The shot is 3 wide to 4 high: at 360 by 800 the height decides, at 800 by 800 the width.
it.each([
  [360, 800, { left: -120, top: 0, width: 600, height: 800 }],
  [800, 800, { left: 0, top: -133.33, width: 800, height: 1066.67 }],
])('covers a layer of %i by %i with the shot', (width, height, place) => {
  const shot = Object.entries(shotIn(width, height)).map(([key, value]) => [key, Math.round(value * 100) / 100]);
  expect(Object.fromEntries(shot)).toEqual(place);
});

// The chord lies at 200 + 0.12 × 200 = 224 and reaches 0.42 × 200 = 84 to either side of 250.
it('leads the beam from the phone to under the mark', () => {
  const shot = { person: 0, mark: { x: 0.5, y: 0.25, size: 0.4 }, phone: { x: 0.3, y: 0.75 } };
  const { size, centre, light, beam } = haloPlan(shot, { width: 500, height: 800 });
  expect({ size, centre, light }).toEqual({ size: 200, centre: { x: 250, y: 200 }, light: { x: 150, y: 600 } });
  expect(beam).toBe('144,600 166,224 334,224 156,600');
});
