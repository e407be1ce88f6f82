import { type DayKey, monthName, parseKey, weekdayName } from '@/dayKey';
import { twoDigits } from '@/clock';

/*
 * The days of a shared calendar. Months count from 0, and labels leave out the year: those of the date fields don't.
 * What is no day is passed in and out without an error.
 */

export type DayParts = { year: number; month: number; day: number };
export type CalendarMonth = { year: number; month: number };

const DAY_MS = 86_400_000;

/** The day that the phone shows at that time; an empty text for a time that can't be read. */
export const dayKey = (at: Date): DayKey =>
  Number.isNaN(at.getTime()) ? '' : keyOf(at.getFullYear(), at.getMonth(), at.getDate());

/** Rolls over: day 0 is the last one of the month before. */
export function keyOf(year: number, month: number, day: number): DayKey {
  const date = dateOf(year, month, day);
  const [y, m, d] = [date.getUTCFullYear(), date.getUTCMonth() + 1, date.getUTCDate()];
  return `${String(y).padStart(4, '0')}-${twoDigits(m)}-${twoDigits(d)}`;
}

export function partsOf(key: string | null | undefined): DayParts | null {
  const parts = parseKey(key);
  return parts && { year: parts.y, month: parts.m - 1, day: parts.d };
}

export function daysBetween(from: DayKey, to: DayKey): number | null {
  const [first, last] = [timeOfDay(from), timeOfDay(to)];
  return first === null || last === null ? null : (last - first) / DAY_MS;
}

export function addDays(key: DayKey, count: number): DayKey {
  const parts = partsOf(key);
  return parts ? keyOf(parts.year, parts.month, parts.day + count) : key;
}

export function monthOf(key: DayKey): CalendarMonth {
  const { year, month } = partsOf(key) ?? { year: 1970, month: 0 };
  return { year, month };
}

export function shiftMonth({ year, month }: CalendarMonth, count: number): CalendarMonth {
  const months = year * 12 + month + count;
  const shifted = Math.floor(months / 12);
  return { year: shifted, month: months - shifted * 12 };
}

export function inMonth(key: DayKey, { year, month }: CalendarMonth): boolean {
  const parts = partsOf(key);
  return parts?.year === year && parts.month === month;
}

/** From Monday on: what stands before the first day, and the days themselves. */
export function monthCells({ year, month }: CalendarMonth): (DayKey | null)[] {
  const before = (dateOf(year, month, 1).getUTCDay() + 6) % 7;
  const days = dateOf(year, month + 1, 0).getUTCDate();
  return [
    ...Array<null>(before).fill(null),
    ...Array.from({ length: days }, (_day, index) => keyOf(year, month, index + 1)),
  ];
}

/** As in "Fri 5 Jun". */
export function dayLabel(key: DayKey): string {
  const parts = partsOf(key);
  if (!parts) return key;
  const weekday = weekdayName(new Date(parts.year, parts.month, parts.day, 12));
  return `${weekday.slice(0, 3)} ${parts.day} ${monthName(parts.month + 1).slice(0, 3)}`;
}

/** As in "June", or "June 2027" in another year. */
export function monthLabel({ year, month }: CalendarMonth, currentYear: number): string {
  const name = monthName(month + 1);
  return year === currentYear ? name : `${name} ${year}`;
}

/** As in "Today" or "In 3 days"; a day that is further away has its label. */
export function countdownLabel(day: DayKey, today: DayKey): string {
  const days = daysBetween(today, day);
  if (days === 0) return 'Today';
  if (days === 1) return 'Tomorrow';
  return days !== null && days > 1 && days < 7 ? `In ${days} days` : dayLabel(day);
}

/** "19:30" of "19:30:00". */
export const timeLabel = (time: string | null | undefined): string | null => /^\d\d:\d\d/.exec(time ?? '')?.[0] ?? null;

/** Minutes since midnight; none for a text that is no time. */
export function minutesOf(time: string | null | undefined): number | null {
  const label = timeLabel(time);
  return label === null ? null : Number(label.slice(0, 2)) * 60 + Number(label.slice(3));
}

function timeOfDay(key: DayKey): number | null {
  const parts = partsOf(key);
  return parts && dateOf(parts.year, parts.month, parts.day).getTime();
}

/** In UTC, where every day is as long as the others. */
function dateOf(year: number, month: number, day: number): Date {
  const date = new Date(0);
  date.setUTCFullYear(year, month, day); // `Date.UTC` takes the year 26 for 1926
  return date;
}
