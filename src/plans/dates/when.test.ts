/*
 * Checks how drafts of a date are read and which days from the address are accepted.
 */
import { expect, it } from 'vitest';
import { draftFor, whenIn } from './when';

it.each([
  ['2026-06-09 07:45', { day: '2026-06-09', hour: 7, minute: 45 }],
  ['5 9:05', { day: '2026-06-05', hour: 9, minute: 5 }],
  ['31 09:05', { day: null, hour: 19, minute: 0 }],
  ['2026-02-30 07:45', { day: null, hour: 19, minute: 0 }],
])('reads the draft %j', (draft, when) => {
  // Month 5 is June in a `Date`, so '5 9:05' becomes 5 June, while 31 has no day in June.
  expect(whenIn(draft, new Date(2026, 5, 20))).toEqual(when);
});

it('takes a day from the address unless it has passed', () => {
  const days = ['2026-06-20', '2026-06-19', '2027-02-30', undefined];
  expect(days.map((day) => draftFor(day, '2026-06-20'))).toEqual(['2026-06-20 19:00', null, null, null]);
});
