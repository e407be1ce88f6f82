import { isLeap, keyOf, keyOfDate, monthName } from '@/dayKey';

export type Birthday = {
  /** From 1. */
  month: number;
  day: number;
  year: number | null;
};

/** The first month and day of each sign, in the order of the year. */
const SIGN_STARTS: readonly [sign: string, month: number, day: number][] = [
  ['Capricorn', 1, 1],
  ['Aquarius', 1, 20],
  ['Pisces', 2, 19],
  ['Aries', 3, 21],
  ['Taurus', 4, 20],
  ['Gemini', 5, 21],
  ['Cancer', 6, 21],
  ['Leo', 7, 23],
  ['Virgo', 8, 23],
  ['Libra', 9, 23],
  ['Scorpio', 10, 23],
  ['Sagittarius', 11, 22],
  ['Capricorn', 12, 22],
];

const OLDEST_YEAR = 1900;
const YEARS_AHEAD = 10;

/** The most days that a month has in any year. */
export function maxDay(month: number): number {
  if (month === 2) return 29;
  return [4, 6, 9, 11].includes(month) ? 30 : 31;
}

export const isRealDay = (month: number, day: number): boolean =>
  Number.isInteger(month) && Number.isInteger(day) && month >= 1 && month <= 12 && day >= 1 && day <= maxDay(month);

/** The sign that a day falls under; null for a day that doesn't exist. */
export function signOf(month: number, day: number): string | null {
  if (!isRealDay(month, day)) return null;
  const sign = SIGN_STARTS.findLast(([, m, d]) => m < month || (m === month && d <= day));
  return sign?.[0] ?? null;
}

/** What is wrong with a chosen date, in a sentence. `future` allows the next ten years, for dates other than births. */
export function birthdayProblem({ month, day, year }: Birthday, now: Date, { future = false } = {}): string | null {
  if (!isRealDay(month, day)) return 'That day does not exist.';
  if (year === null) return null;
  if (!Number.isInteger(year) || year < OLDEST_YEAR) return 'Choose a year from 1900.';
  if (month === 2 && day === 29 && !isLeap(year)) return `${year} has no 29 February.`;
  if (future) return year > now.getFullYear() + YEARS_AHEAD ? 'Choose a year in the next ten.' : null;
  const isAhead = year > now.getFullYear() || keyOf({ y: year, m: month, d: day }) > keyOfDate(now);
  return isAhead ? 'A birthday cannot be in the future.' : null;
}

/** As in "5 June", or "5 June 1990" with the year. */
export function birthdayLabel({ month, day, year }: Birthday, withYear = false): string {
  const label = `${day} ${monthName(month)}`;
  return withYear && year !== null ? `${label} ${year}` : label;
}

/** Whether a birthday is celebrated on a date. Who was born on 29 February celebrates a day earlier in other years. */
export function celebratesOn(bornMonth: number, bornDay: number, year: number, month: number, day: number): boolean {
  if (month === bornMonth && day === bornDay) return true;
  return bornMonth === 2 && bornDay === 29 && month === 2 && day === 28 && !isLeap(year);
}
