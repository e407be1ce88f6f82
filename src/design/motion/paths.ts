import { from0To1 } from '@/within';

// A dash travels along a path during a window of a looping clock, which runs from 0 to 1.

export type Point = { x: number; y: number };

export function polylineLength(points: readonly Point[]): number {
  return points.slice(1).reduce((length, { x, y }, i) => {
    const from = points[i] ?? { x, y };
    return length + Math.hypot(x - from.x, y - from.y);
  }, 0);
}

/** The text that draws the polyline, with tenths for all precision. */
export function polylinePath(points: readonly Point[]): string {
  return points.map(({ x, y }, i) => `${i === 0 ? 'M' : 'L'}${tenth(x)} ${tenth(y)}`).join(' ');
}

function tenth(n: number) {
  return Math.round(n * 10) / 10;
}

/** How much of the window has passed at a clock value. */
export function windowAt(t: number, from: number, to: number): number {
  'worklet';
  if (to <= from) return t >= to ? 1 : 0;
  return from0To1((t - from) / (to - from));
}

/** One dash, and a gap longer than the path, so that there is no second one. */
export function dashArray(length: number, tail: number): [dash: number, gap: number] {
  return [tail, length + tail + 1];
}

/** Where the dash is after a share of its way: at 0 just before the path, at 1 just behind it. */
export function dashOffsetAt(share: number, length: number, tail: number): number {
  'worklet';
  return tail - share * (length + tail);
}

/**
 * The window in which the dash's head reaches the end of the path when the clock is `at`. The speed is a length per
 * loop; a dash whose window would begin before the loop does goes faster.
 */
export function windowArriving(length: number, tail: number, at: number, speed: number): { from: number; to: number } {
  const earliest = 0.02;
  const way = length + tail;
  const share = way > 0 ? length / way : 1;
  // The dash eases in and out, so this is where that curve reaches the share.
  const passed = share < 0.5 ? Math.sqrt(share / 2) : 1 - Math.sqrt(2 * (1 - share)) / 2;
  const span = way / speed;
  const fitting = at - passed * span < earliest ? (at - earliest) / Math.max(passed, 0.000001) : span;
  const from = at - passed * fitting;
  return { from, to: from + fitting };
}
