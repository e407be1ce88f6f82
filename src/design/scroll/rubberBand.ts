import { motion } from '@/design/tokens/motion';

// These also run on the interface thread, which doesn't see the file's own names in a parameter's default value.
// Distances are in dp; a pull is positive past the top, negative past the bottom.

/** How stiff the band is. */
const RUBBER_BAND_COEFFICIENT = motion.overscroll;

/** How near the scroll offset must be to an end for a pull to start there. */
export const AT_END = 0.5;

/** How far something moves that is pulled past its end: ever more slowly, and never as far as the dimension. */
export function rubberBand(pull: number, dimension: number, coefficient?: number): number {
  'worklet';
  if (pull === 0 || dimension <= 0) return 0;
  const stiffness = coefficient ?? RUBBER_BAND_COEFFICIENT;
  const distance = (1 - 1 / ((stiffness * Math.abs(pull)) / dimension + 1)) * dimension;
  return Math.sign(pull) * distance;
}

/** A value that runs freely between two others and stretches beyond them. */
export function rubberBanded(value: number, min: number, max: number, dimension: number): number {
  'worklet';
  if (value < min) return min + rubberBand(value - min, dimension);
  if (value > max) return max + rubberBand(value - max, dimension);
  return value;
}

/** The pull that moves something this far. */
export function rubberBandInverse(offset: number, dimension: number, coefficient?: number): number {
  'worklet';
  if (offset === 0 || dimension <= 0) return 0;
  const stiffness = coefficient ?? RUBBER_BAND_COEFFICIENT;
  const distance = Math.min(Math.abs(offset), 0.999 * dimension);
  return (Math.sign(offset) * distance * dimension) / (stiffness * (dimension - distance));
}

/** The pull after the finger has moved by `dy`. It starts only at an end, and never turns into one at the other end. */
export function overscrollStep(
  pull: number,
  dy: number,
  offset: number,
  max: number,
  ends: { top?: boolean; bottom?: boolean } = {},
): number {
  'worklet';
  const { top = true, bottom = true } = ends;
  if (pull > 0) return Math.max(0, pull + dy);
  if (pull < 0) return Math.min(0, pull + dy);
  if (dy > 0 && top && offset <= AT_END) return dy;
  if (dy < 0 && bottom && offset >= Math.max(0, max) - AT_END) return dy;
  return 0;
}

/** The largest scroll offset. */
export function scrollMax(content: number, layout: number): number {
  'worklet';
  return Math.max(0, content - layout);
}
