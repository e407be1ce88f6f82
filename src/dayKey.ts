import { clock, twoDigits } from './clock';

/** A calendar day where the phone is, as in "2025-03-07". Day keys compare as text. */
export type DayKey = string;

/** The month counts from 1. */
export type DayParts = { y: number; m: number; d: number };

/** The first and the last day that may be chosen. One that is absent or empty leaves its end open. */
export type DayLimits = { min?: DayKey | null; max?: DayKey | null };

const WEEKDAYS = ['Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday', 'Sunday'];

const MONTHS = [
  'January',
  'February',
  'March',
  'April',
  'May',
  'June',
  'July',
  'August',
  'September',
  'October',
  'November',
  'December',
];

/** What stands over the columns of a month. */
export const WEEK_HEAD = WEEKDAYS.map((long) => ({ short: long.charAt(0), long }));

export function parseKey(key: string | null | undefined): DayParts | null {
  const [, year, month, day] = /^(\d{4})-(\d\d)-(\d\d)$/.exec(key ?? '') ?? [];
  const [y, m, d] = [Number(year), Number(month), Number(day)];
  return m >= 1 && m <= 12 && d >= 1 && d <= daysInMonth(y, m) ? { y, m, d } : null;
}

export function isLeap(year: number): boolean {
  return (year % 4 === 0 && year % 100 !== 0) || year % 400 === 0;
}

export function daysInMonth(year: number, month: number): number {
  if (month === 2) return isLeap(year) ? 29 : 28;
  return [4, 6, 9, 11].includes(month) ? 30 : 31;
}

export function keyOf({ y, m, d }: DayParts): DayKey {
  return `${y}-${twoDigits(m)}-${twoDigits(d)}`;
}

export function keyOfDate(date: Date): DayKey {
  return keyOf({ y: date.getFullYear(), m: date.getMonth() + 1, d: date.getDate() });
}

/** A time on that day where the phone is. */
export function dateAt(key: DayKey, hour = 0, minute = 0): Date | null {
  const day = parseKey(key);
  return day && new Date(day.y, day.m - 1, day.d, hour, minute);
}

export function addMonths(year: number, month: number, count: number): { y: number; m: number } {
  const months = year * 12 + month - 1 + count;
  const y = Math.floor(months / 12);
  return { y, m: months - y * 12 + 1 };
}

/** The weeks of a month from Monday on. Days of the months around it are empty. */
export function monthGrid(year: number, month: number): (DayParts | null)[][] {
  const before = weekdayOf(new Date(year, month - 1, 1));
  const weeks = Math.ceil((before + daysInMonth(year, month)) / 7);
  return Array.from({ length: weeks }, (_week, week) =>
    WEEKDAYS.map((_day, weekday) => {
      const d = week * 7 + weekday - before + 1;
      return d >= 1 && d <= daysInMonth(year, month) ? { y: year, m: month, d } : null;
    }),
  );
}

export function allowed(key: DayKey, limits: DayLimits): boolean {
  return parseKey(key) !== null && clampKey(key, limits) === key;
}

/** Whether at least one day of the month is allowed. */
export function monthAllowed(year: number, month: number, { min, max }: DayLimits): boolean {
  const first = keyOf({ y: year, m: month, d: 1 });
  const last = keyOf({ y: year, m: month, d: daysInMonth(year, month) });
  return !(min && last < min) && !(max && first > max);
}

export function clampKey(key: DayKey, { min, max }: DayLimits): DayKey {
  if (min && key < min) return min;
  return max && key > max ? max : key;
}

export function monthName(month: number): string {
  return MONTHS[month - 1] ?? '';
}

export function weekdayName(date: Date): string {
  return WEEKDAYS[weekdayOf(date)] ?? '';
}

/** As in "Fri 7 Mar 2025". Nothing for what is no day. */
export function dayLabel(key: DayKey): string {
  return labelOf(key, (name) => name.slice(0, 3));
}

/** As in "Friday 7 March 2025". */
export function dayLabelLong(key: DayKey): string {
  return labelOf(key, (name) => name);
}

function labelOf(key: DayKey, cut: (name: string) => string): string {
  const date = dateAt(key);
  if (!date) return '';
  const month = monthName(date.getMonth() + 1);
  return `${cut(weekdayName(date))} ${date.getDate()} ${cut(month)} ${date.getFullYear()}`;
}

export function timeLabel(hour: number, minute: number): string {
  return clock(hour, minute);
}

/** A day with a time, as in "2025-03-07 19:30". */
export function packWhen(day: DayKey, hour: number, minute: number): string {
  return `${day} ${timeLabel(hour, minute)}`;
}

export function unpackWhen(text: string): { day: DayKey; hour: number; minute: number } | null {
  const [, day, hours, minutes] = /^(\S+) (\d\d):(\d\d)$/.exec(text.trim()) ?? [];
  const [hour, minute] = [Number(hours), Number(minutes)];
  return day && parseKey(day) && hour <= 23 && minute <= 59 ? { day, hour, minute } : null;
}

/** Days since 1970 where the phone is, however long a day was there. */
export const dayNumber = (date: Date): number =>
  Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / 86_400_000;

/** From 0 for Monday. */
function weekdayOf(date: Date): number {
  return (date.getDay() + 6) % 7;
}
