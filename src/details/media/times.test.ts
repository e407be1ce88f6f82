/*
 * Pins down how the time of a shared item becomes a heading and a short label, how a list is
 * grouped under those headings, and which tiles of a grid get round corners. Dates are built in
 * local time and compared with a fixed moment, so results don't hang on the day of the run.
 */
import { expect, it, vi } from 'vitest';
import { bySection, mediaSection, shortDay, tileRadius } from './times';

const now = new Date(2027, 0, 5, 12);
/**
 * Months count from 1 here, unlike in Date, and the minutes are always 5, hence "9:05".
 */
const at = (month: number, day: number, hour = 9, year = 2027) => new Date(year, month - 1, day, hour, 5).toISOString();

// The week ends between 30 December, six days back, and 29 December, seven days back. 9 January
// lies ahead: its difference of -4 is below 7 and so gives "This week", but a weekday needs a
// positive difference, so the date is shown.
it.each([
  [at(1, 5), 'This week', '9:05'],
  [at(1, 5, 0), 'This week', '0:05'],
  [at(1, 4), 'This week', 'Mon'],
  [at(12, 30, 9, 2026), 'This week', 'Wed'],
  [at(12, 29, 9, 2026), 'December 2026', '29 Dec'],
  [at(1, 9), 'This week', '9 Jan'],
])('%s stands under %s and reads %s', (time, section, day) => {
  expect([mediaSection(time, now), shortDay(time, now)]).toEqual([section, day]);
});

it('counts days, not hours, over a week in which the clocks changed', () => {
  // The zone has to be set before the dates below are made, since both building and reading them
  // use local time.
  vi.stubEnv('TZ', 'Europe/London');
  // Clocks went forward on 28 March, so 24 March 23:05 is only 6 days and 25 minutes before this
  // moment, yet seven calendar days back. Counting hours would wrongly keep it in "This week".
  const morning = new Date(2027, 2, 31, 0, 30);
  const days = [at(3, 25, 0), at(3, 24, 23)].map((time) => [mediaSection(time, morning), shortDay(time, morning)]);
  // The zone is restored before the assertion, so a failure can't leave it set for later tests.
  vi.unstubAllEnvs();
  expect(days).toEqual([
    ['This week', 'Thu'],
    ['March', '24 Mar'],
  ]);
});

it('groups a list over a new year, each month once', () => {
  // The order matters: bySection compares an item only with the last section, so a month that came
  // back later in the list would get a second heading.
  const items = [at(1, 5), at(1, 1), at(12, 24, 9, 2026), at(12, 2, 9, 2026), at(11, 30, 9, 2026)];
  const sections = bySection(
    items.map((createdAt) => ({ createdAt })),
    now,
  );
  expect(sections.map(({ title, items: { length } }) => [title, length])).toEqual([
    ['This week', 2],
    ['December 2026', 2],
    ['November 2026', 1],
  ]);
});

// With 5 tiles, index 4 is in the middle column but still gets 12 as the last tile. With 7,
// indexes 3 and 5 are at the sides of a middle row, so they keep 4.
it.each([
  [1, [12]],
  [5, [12, 4, 12, 12, 12]],
  [7, [12, 4, 12, 4, 4, 4, 12]],
])('rounds the ends of a grid of %s', (count, radii) => {
  expect(radii.map((_radius, index) => tileRadius(index, count))).toEqual(radii);
});
