/*
 * Runs typed texts through typedTarget and hands each result to canSave, with a title and with a
 * blank one.
 */
import { expect, it } from 'vitest';
import type { GoalKind } from '../data/goals';
import { canSave, typedTarget } from './typedTarget';

// As days, "1.5" loses its dot and becomes 15. "367" is still read as a target, but can't be
// saved.
it.each<[GoalKind, string, number | null, boolean]>([
  ['sum', '₦1,000,000', 1_000_000, true],
  ['sum', '12.5', 12.5, true],
  ['sum', '1.2.3', null, false],
  ['sum', '.', null, false],
  ['sum', '1,000,000,000,000', 1e12, true],
  ['sum', '1,000,000,000,001', 1e12 + 1, false],
  ['days', '1.5', 15, true],
  ['days', '366', 366, true],
  ['days', '367', 367, false],
  ['days', '0', null, false],
  ['streak', '', null, true],
])('as %s, %j is %s', (kind, text, target, saves) => {
  expect(typedTarget(kind, text)).toBe(target);
  expect([canSave('Boat', kind, target), canSave(' ', kind, target)]).toEqual([saves, false]);
});
