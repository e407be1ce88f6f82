/*
 * Checks the countdown by handing it made-up times, so no timer runs and nothing waits. Each state
 * starts at 0 with the usual three seconds.
 */
import { expect, it } from 'vitest';
import { holdCountdown, isDue, nextTickMs, resumeCountdown, shownSecond, startCountdown } from './countdown';

// Seconds round up: at 2999 one ms is left and 1 still shows. On a whole second, as at 1000, the
// next change is a full 1000 ms away.
it.each([
  [0, 3, 1000],
  [1, 3, 999],
  [1000, 2, 1000],
  [2999, 1, 1],
  [3000, 0, 0],
])('after %i ms shows %i and ticks in %i', (now, second, tick) => {
  const state = startCountdown(0);
  expect([shownSecond(state, now), nextTickMs(state, now)]).toEqual([second, tick]);
  expect(isDue(state, now)).toBe(second === 0);
});

it('ends as much later as it was held, and never while it is', () => {
  // Held at 2500, it keeps 500 ms, which end at 99,500 once it is resumed at 99,000.
  const held = holdCountdown(startCountdown(0), 2500);
  expect([shownSecond(held, 99_000), nextTickMs(held, 99_000), isDue(held, 99_000)]).toEqual([1, null, false]);
  const resumed = resumeCountdown(held, 99_000);
  expect([isDue(resumed, 99_499), isDue(resumed, 99_500)]).toEqual([false, true]);

  // Held after its end, it has 0 ms left, yet is due only once resumed.
  const over = holdCountdown(startCountdown(0), 5000);
  expect(isDue(over, 6000)).toBe(false);
  expect(isDue(resumeCountdown(over, 6000), 6000)).toBe(true);
});

it('changes nothing that is held or runs already', () => {
  // `toBe` asks for the very same object, not an equal one.
  const runs = startCountdown(0);
  const held = holdCountdown(runs, 0);
  expect(resumeCountdown(runs, 10)).toBe(runs);
  expect(holdCountdown(held, 10)).toBe(held);
});
