/*
 * Checks the arithmetic behind the stretch without any view: the band and its inverse, the value
 * that runs free between two ends, and the step that turns finger movement into a pull.
 */
import { expect, it } from 'vitest';
import { overscrollStep, rubberBand, rubberBanded, rubberBandInverse, scrollMax } from './rubberBand';

it('moves ever less the further it is pulled, and never as far as it is long', () => {
  // A pull as long as the dimension gives 1 - 1 / (c + 1) of it. With a coefficient c of 0.55 that
  // is 1 - 1 / 1.55, about 0.3548, so another `motion.overscroll` needs another number here.
  expect(rubberBand(800, 800)).toBeCloseTo(800 * 0.3548, 1);
  expect(rubberBand(-800, 800)).toBeCloseTo(-800 * 0.3548, 1);
  expect(rubberBand(1e9, 800)).toBeLessThan(800);
  expect([rubberBand(0, 800), rubberBand(50, 0)]).toEqual([0, 0]);
});

it('finds the pull that leads to a stretch', () => {
  for (const pull of [-3000, -40, 0, 7, 500]) {
    expect(rubberBandInverse(rubberBand(pull, 640), 640)).toBeCloseTo(pull, 5);
  }
  // The inverse caps the stretch at 0.999 of the dimension, here 639.36, because its divisor
  // reaches zero at 640 and turns negative beyond.
  expect(rubberBandInverse(900, 640)).toBe(rubberBandInverse(0.999 * 640, 640));
  expect(rubberBandInverse(20, 0)).toBe(0);
});

it('lets a value run free between its ends', () => {
  const at = (value: number) => rubberBanded(value, 10, 100, 300);
  expect([at(10), at(55), at(100)]).toEqual([10, 55, 100]);
  expect([at(0), at(110)]).toEqual([10 + rubberBand(-10, 300), 100 + rubberBand(10, 300)]);
});

// The columns are pull, dy, offset, max and the expected pull. Offsets 0.5 and 399.5 lie exactly
// `AT_END` from their ends and still count; 1 doesn't. A pull of 20 moved by -50 stops at 0, not
// -30.
it.each([
  ['begins at the top', 0, 5, 0.5, 400, 5],
  ['begins at the bottom', 0, -5, 399.5, 400, -5],
  ['does not begin in the middle', 0, 5, 1, 400, 0],
  ['nor on the way to the middle', 0, -5, 0, 400, 0],
  ['begins at both ends of what fits: down', 0, 5, 0, 0, 5],
  ['begins at both ends of what fits: up', 0, -5, 0, 0, -5],
  ['follows the finger, wherever the list stands', 20, -5, 200, 400, 15],
  ['never goes over to the other end', 20, -50, 0, 0, 0],
  ['nor from the bottom to the top', -20, 50, 0, 0, 0],
])('a pull %s', (_, pull, dy, offset, max, next) => {
  expect(overscrollStep(pull, dy, offset, max)).toBe(next);
});

it('pulls only at the ends that stretch', () => {
  expect(overscrollStep(0, 5, 0, 0, { top: false })).toBe(0);
  expect(overscrollStep(0, -5, 0, 0, { top: false })).toBe(-5);
  expect(overscrollStep(0, -5, 0, 0, { bottom: false })).toBe(0);
  expect(scrollMax(300, 800)).toBe(0);
});
