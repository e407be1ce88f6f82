/*
 * Checks the pure date rules on both sides of their limits: signs and real days, the sentence for
 * a wrong date, the leap day and the label.
 */
import { expect, it } from 'vitest';
import { birthdayLabel, birthdayProblem, celebratesOn, isRealDay, signOf } from './birthdayRules';

it.each<[month: number, day: number, sign: string | null]>([
  [1, 19, 'Capricorn'],
  [1, 20, 'Aquarius'],
  [2, 18, 'Aquarius'],
  [2, 29, 'Pisces'],
  [12, 21, 'Sagittarius'],
  [12, 31, 'Capricorn'],
  [2, 30, null],
  [4, 31, null],
  [0, 10, null],
  [1.5, 10, null],
])('month %s, day %s is %s', (month, day, sign) => {
  // One row tests two functions, because a sign is null exactly where the day isn't real.
  expect([signOf(month, day), isRealDay(month, day)]).toEqual([sign, sign !== null]);
});

/**
 * This is 7 March 2026, as `Date` counts months from 0. So late in the evening it is already the
 * 8th in UTC for zones west of Greenwich, yet today must stay the 7th.
 */
const now = new Date(2026, 2, 7, 23, 30);

it.each<[month: number, day: number, year: number | null, future: boolean, problem: string | null]>([
  [2, 29, null, false, null],
  [2, 29, 2023, false, '2023 has no 29 February.'],
  [2, 29, 2024, false, null],
  [4, 31, null, false, 'That day does not exist.'],
  [1, 1, 1899, false, 'Choose a year from 1900.'],
  [3, 7, 2026, false, null],
  [3, 8, 2026, false, 'A birthday cannot be in the future.'],
  [1, 1, 10_000, false, 'A birthday cannot be in the future.'],
  [1, 1, 2036, true, null],
  [1, 1, 2037, true, 'Choose a year in the next ten.'],
])('month %s, day %s, year %s, future %s: %s', (month, day, year, future, problem) => {
  // With `future` the last year is 2026 + 10 = 2036. Without it, the year 10,000 is refused by
  // comparing years, before day keys come into play.
  expect(birthdayProblem({ month, day, year }, now, { future })).toBe(problem);
});

it('celebrates 29 February a day earlier in other years, and writes the year only when asked', () => {
  const celebrated = [
    celebratesOn(2, 29, 2025, 2, 28),
    celebratesOn(2, 29, 2024, 2, 28),
    celebratesOn(2, 29, 2024, 2, 29),
  ];
  // 2025 has no 29 February, so the 28th counts; 2024 has one, so its 28th doesn't.
  expect(celebrated).toEqual([true, false, true]);
  const born = { month: 6, day: 5, year: 1990 };
  expect([birthdayLabel(born), birthdayLabel(born, true)]).toEqual(['5 June', '5 June 1990']);
});
