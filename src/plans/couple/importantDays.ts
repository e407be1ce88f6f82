import { celebratesOn } from '@/account/birthdays/birthdayRules';
import { type CoupleDate, coupleDateName } from '@/couples/data/dates';
import { type DayKey, daysInMonth } from '@/dayKey';
import { type CalendarMonth, keyOf } from '../data/days';

/** A day of every year. Months count from 1. */
type YearDay = { month: number; day: number; name: string };

export const FIXED_DAYS: readonly YearDay[] = [
  { month: 1, day: 1, name: "New Year's Day" },
  { month: 2, day: 14, name: "Valentine's Day" },
  { month: 5, day: 1, name: "Workers' Day" },
  { month: 6, day: 12, name: 'Democracy Day' },
  { month: 10, day: 1, name: 'Independence Day' },
  { month: 12, day: 25, name: 'Christmas Day' },
  { month: 12, day: 26, name: 'Boxing Day' },
];

/** What a month's days are called that matter to a couple. Their own dates have their names from the first time on. */
export function importantDays(
  { year, month }: CalendarMonth,
  dates: readonly CoupleDate[],
  birthdays: readonly YearDay[],
): Map<DayKey, string[]> {
  const own = dates.filter((date) => date.year === null || date.year <= year);
  const all = [...own.map((date) => ({ ...date, name: coupleDateName(date) })), ...birthdays, ...FIXED_DAYS];
  const named = new Map<DayKey, string[]>();
  for (let day = 1; day <= daysInMonth(year, month + 1); day++) {
    const names = all
      .filter((each) => celebratesOn(each.month, each.day, year, month + 1, day))
      .map(({ name }) => name);
    if (names.length > 0) named.set(keyOf(year, month, day), names);
  }
  return named;
}

export function birthdayName(name: string | null | undefined, isOwn: boolean): string {
  if (isOwn) return 'Your birthday';
  return name?.trim() ? `${name.trim()}'s birthday` : 'Their birthday';
}
