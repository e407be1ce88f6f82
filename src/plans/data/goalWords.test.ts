/*
 * Checks the share, the line and the day of reaching together for each kind of goal. The lines are
 * matched by patterns that leave the currency sign open, as it depends on the phone's language.
 */
import { expect, it } from 'vitest';
import type { Goal } from './goals';
import { goalLine, goalPct, reachedOn } from './goalWords';

/**
 * The amounts are given oldest first and land 0, 1, 2… ms after the epoch, then are reversed to
 * newest first, as in a real goal.
 */
const goal = (more: Partial<Goal>, ...amounts: number[]): Goal => ({
  id: 'g',
  constellationId: '',
  title: 'Boat',
  kind: 'sum',
  target: null,
  currency: 'NGN',
  targetDays: null,
  dueOn: null,
  createdBy: '',
  status: 'open',
  soFar: amounts.reduce((sum, amount) => sum + amount, 0),
  parts: amounts
    .map((amount, day) => ({ id: `${day}`, goalId: 'g', userId: '', amount, note: null, at: new Date(day) }))
    .reverse(),
  ...more,
});

// In the first row 60 + 30 + 20 = 110, capped at 100%, and the third amount, at 2 ms, passes the
// target.
it.each<[Partial<Goal>, number[], number | null, RegExp, number | null]>([
  [{ target: 100 }, [60, 30, 20], 100, /110.*of.*100/, 2],
  [{ target: 0 }, [60], null, /^\D*60$/, null],
  [{ target: 200, currency: 'EUR' }, [25], 13, /^\D*25 of \D*200$/, null],
  [{ kind: 'days', targetDays: 5 }, [7], 100, /^7 of 5 days$/, 0],
  [{ kind: 'days' }, [1], null, /^1 day$/, null],
  [{ kind: 'streak' }, [1], null, /^1 night$/, null],
  [{ kind: null }, [], null, /^0 nights$/, null],
])('of %j with %j it says how far it is', (more, amounts, pct, line, reached) => {
  const it = goal(more, ...amounts);
  expect([goalPct(it), reachedOn(it)?.getTime() ?? null]).toEqual([pct, reached]);
  expect(goalLine(it)).toMatch(line);
});
