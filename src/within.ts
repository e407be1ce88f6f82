// Worklets take along what they call when the file loads, so what is called stands first.

/** The value, or the end of the range that it has passed. */
export function within(value: number, least: number, most: number): number {
  'worklet';
  return Math.min(most, Math.max(least, value));
}

/** A share of a whole. What is no number is none of it. */
export function from0To1(value: number): number {
  'worklet';
  return Number.isFinite(value) ? within(value, 0, 1) : 0;
}
