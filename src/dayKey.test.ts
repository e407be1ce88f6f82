/*
 * Checks the calendar functions as one table of values and expectations, each row a test named by
 * its first column. The calls run while the table is built, before any test starts, so one that
 * throws fails the whole file and not just its row. Local dates are built from parts, which keeps
 * the results the same in whichever time zone the tests run.
 */
import { expect, it } from 'vitest';
import {
  addMonths,
  allowed,
  clampKey,
  dateAt,
  dayLabel,
  dayLabelLong,
  daysInMonth,
  keyOf,
  keyOfDate,
  monthAllowed,
  monthGrid,
  packWhen,
  parseKey,
  timeLabel,
  unpackWhen,
} from '@/dayKey';

/**
 * Joins the twelve lengths into one text, so that a single row covers a year. Being constants,
 * this and `weeks` must stand above the table that calls them.
 */
const months = (year: number) => Array.from({ length: 12 }, (_, i) => daysInMonth(year, i + 1)).join(' ');
/** How many days each week of a month has. */
const weeks = (year: number, month: number) =>
  monthGrid(year, month)
    .map((week) => week.filter(Boolean).length)
    .join(' ');
const march = '2025-03-07';

// Fifteen months back from March 2025 is 2025 * 12 + 2 - 15 = 24287 months, which is year 2023 and
// rest 11, so December. June 2025 begins on a Sunday: six empty places and 30 days need six weeks,
// with one day in the first and one in the last.
it.each<[what: string, is: unknown, expected: unknown]>([
  ['a leap day', parseKey('2024-02-29'), { y: 2024, m: 2, d: 29 }],
  ['a leap day of a fourth century', parseKey('2000-02-29'), { y: 2000, m: 2, d: 29 }],
  ...['2023-02-29', '1900-02-29', '2024-04-31', '2024-13-01', '2024-00-10', '2024-01-00'].map(noDay),
  ...['2024-1-05', '24-01-05', ' 2024-01-05', '2024-01-05\n', '', null, undefined].map(noDay),
  ['the lengths of months', months(2023), '31 28 31 30 31 30 31 31 30 31 30 31'],
  ['a key written out', keyOf({ y: 2025, m: 3, d: 7 }), march],
  ['the day of the last minute', keyOfDate(new Date(2025, 2, 7, 23, 59)), march],
  ['a time on a day', dateAt(march, 19, 30), new Date(2025, 2, 7, 19, 30)],
  ['a time on no day', dateAt('2025-02-30'), null],

  ['a month back over the year', addMonths(2025, 1, -1), { y: 2024, m: 12 }],
  ['a month on over the year', addMonths(2024, 12, 1), { y: 2025, m: 1 }],
  ['many months back', addMonths(2025, 3, -15), { y: 2023, m: 12 }],
  ['four full weeks', weeks(2021, 2), '7 7 7 7'],
  ['a month that begins on a Sunday', weeks(2025, 6), '1 7 7 7 7 1'],
  ['that Sunday', monthGrid(2025, 6)[0]?.[6], { y: 2025, m: 6, d: 1 }],

  ['a day that is both limits', allowed(march, { min: march, max: march }), true],
  ['a day too early', allowed(march, { min: '2025-03-08' }), false],
  ['a day too late', allowed(march, { max: '2025-03-06' }), false],
  ['an empty limit', allowed(march, { min: '', max: null }), true],
  ['no day within limits', allowed('2025-02-30', { min: '2025-01-01' }), false],
  ['a month with one day left', monthAllowed(2025, 3, { min: '2025-03-31' }), true],
  ['a month that is over', monthAllowed(2025, 3, { min: '2025-04-01' }), false],
  ['a month with its first day', monthAllowed(2025, 3, { max: '2025-03-01' }), true],
  ['a month to come', monthAllowed(2025, 3, { max: '2025-02-28' }), false],
  ['a day pulled up', clampKey(march, { min: '2025-04-01', max: '2025-05-01' }), '2025-04-01'],
  ['a day pulled down', clampKey(march, { max: '2024-12-31' }), '2024-12-31'],

  ['a short label', dayLabel(march), 'Fri 7 Mar 2025'],
  ['a long label', dayLabelLong('2025-06-01'), 'Sunday 1 June 2025'],
  ['a label of no day', dayLabel('2025-02-30'), ''],
  ['a time', timeLabel(9, 5), '09:05'],
  ['a day packed with a time', packWhen(march, 9, 5), '2025-03-07 09:05'],
  ['the same unpacked', unpackWhen(' 2025-03-07 19:30 \n'), { day: march, hour: 19, minute: 30 }],
  ...['2025-03-07 24:00', '2025-03-07 23:60', '2025-03-07 9:30', '2025-02-30 10:00', '2025-03-07', ''].map(
    (text): [string, unknown, null] => [`"${text}", which is no time of a day`, unpackWhen(text), null],
  ),
])('%s', (_what, is, expected) => {
  // Compares contents, since parts and dates are new objects from each call.
  expect(is).toEqual(expected);
});

/**
 * Makes a row that expects null. JSON puts quotes around texts and writes a line break as \n, so
 * the titles tell an empty text from null and show stray blanks.
 */
function noDay(key: string | null | undefined): [string, unknown, null] {
  return [`${JSON.stringify(key)}, which is no day`, parseKey(key), null];
}
