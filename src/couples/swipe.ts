/** A swipe over a row of a chat, in dp. */
export const SWIPE = {
  /** It begins after so much to the side. */
  activate: 12,
  /** So much up or down is a scroll. */
  fail: 10,
  /** From here on it counts. */
  threshold: 56,
  /** The row goes no further. */
  max: 84,
};

/** A swipe between the places of the couple's home, in dp and dp per second. */
export const PLACE_SWIPE = { activate: 32, fail: 16, velocity: 600, distance: 80 };

/** How far a row has moved when the finger has moved by `dx`, to the right where it is positive. */
export function swipeTravel(dx: number, canRight: boolean, canLeft: boolean): number {
  'worklet';
  if (dx > 0 ? !canRight : !canLeft) return 0;
  const far = Math.abs(dx);
  const past = Math.max(0, far - SWIPE.threshold);
  return Math.sign(dx) * Math.min(SWIPE.max, far - past + past * 0.35);
}

/** What a row that has moved so far would do if it were let go: 1 to the right, -1 to the left, 0 nothing. */
export function swipeOutcome(travel: number): -1 | 0 | 1 {
  'worklet';
  if (travel >= SWIPE.threshold) return 1;
  return travel <= -SWIPE.threshold ? -1 : 0;
}

/** The place that shows after a swipe. There is none before the first and after the last. */
export function placeAfterSwipe(index: number, count: number, dx: number, speed: number): number {
  'worklet';
  const moves = Math.abs(dx) >= PLACE_SWIPE.distance || Math.abs(speed) >= PLACE_SWIPE.velocity;
  if (!moves || dx === 0) return index;
  return Math.min(count - 1, Math.max(0, dx < 0 ? index + 1 : index - 1));
}
