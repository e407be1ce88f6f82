/*
 * Checks which planned call counts as the next one, and how the other side of a call is named when
 * rooms or people are missing.
 */
import { expect, it } from 'vitest';
import { nextPlan, placeOf } from './planRules';

it('keeps a call that has begun for ten minutes', () => {
  const now = Date.parse('2027-03-28T18:00:00Z');
  // Starts at 17:49, 17:51 and 19:00, with now at 18:00. Two minutes on, the 17:51 call is eleven
  // minutes old and gives way to the 19:00 one.
  const [early, late, coming] = [-11, -9, 60].map((minutes) => ({ startsAt: new Date(now + minutes * 60_000) }));
  const plans = [early, late, coming].flatMap((plan) => plan ?? []);
  expect(nextPlan(plans, now)).toBe(late);
  expect(nextPlan(plans, now + 120_000)).toBe(coming);
  expect(nextPlan(plans.slice(0, 1), now)).toBeUndefined();
});

it('names whom a call is with, as far as that is known', () => {
  const rooms = [
    { id: 'choir', kind: 'friends', name: 'Choir' },
    { id: 'noor', kind: 'direct', name: '' },
    { id: 'gone', kind: 'direct', name: '' },
  ] as const;
  const connections = [{ roomId: 'noor', name: 'Noor' }];
  const places = ['choir', 'noor', 'gone', 'elsewhere'].map((id) => placeOf(id, rooms, connections));
  expect(places).toEqual(['Choir', 'Noor', 'them', 'your circle']);
});
