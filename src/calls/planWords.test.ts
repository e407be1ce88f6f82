/*
 * Checks how a planned start is worded relative to now, in the banner and in a sentence, at the
 * edges where the wording changes.
 */
import { expect, it } from 'vitest';
import { bannerKicker, whenLabel } from './planWords';

const at = (text: string) => new Date(`${text}:00`);

it.each([
  ['2027-03-28T17:00', 'Tonight · 17:00', 'Today at 17:00'],
  ['2027-03-28T16:59', 'Today · 16:59', 'Today at 16:59'],
  ['2027-03-29T00:05', 'Tomorrow · 00:05', 'Tomorrow at 00:05'],
  ['2027-04-03T08:30', 'Saturday · 08:30', 'Saturday at 08:30'],
  ['2027-04-04T08:30', '4 Apr · 08:30', '4 Apr at 08:30'],
  ['2027-03-27T20:00', '27 Mar · 20:00', '27 Mar at 20:00'],
])('words a call on %s, over a change of the clocks', (start, kicker, when) => {
  // Six days ahead, 3 April still gets its weekday; 4 April is seven ahead and gets a date, as
  // does yesterday.
  const now = at('2027-03-28T00:30'); // clocks go forward that night in Europe
  expect(bannerKicker(at(start), now)).toBe(kicker);
  expect(whenLabel(at(start), now)).toBe(when);
});
