/*
 * Checks the pure helpers for times, days and rows with fixed examples, mostly at the edges:
 * midnight, halves, equal times and empty columns.
 */
import { expect, it } from 'vitest';
import { clockOfMinutes, DEFAULT_PREFS, prefsOf, rowOfPrefs, toggleDay } from './notificationPrefs';
import { rangeLine, toQuarter } from './timeRange';

it.each([
  [1380, '23:00'],
  [390, '06:30'],
  [-15, '23:45'],
  [1440, '00:00'],
  [59.6, '01:00'],
])('%s minutes after midnight it is %s', (minutes, clock) => {
  expect(clockOfMinutes(minutes)).toBe(clock);
});

it('adds a day or takes it out, in order', () => {
  // Out of order on purpose, and compared again at the end: toggleDay must sort a copy and leave
  // its input alone.
  const days = [5, 1];
  expect([toggleDay(days, 7), toggleDay(days, 5), toggleDay([7], 7), days]).toEqual([[1, 5, 7], [1], [], [5, 1]]);
});

// 1433 rounds up to 1440, which wraps to 0; 1147.5 lies halfway and goes up.
it.each([
  [1385, 1380],
  [1433, 0],
  [397, 390],
  [1147.5, 1155],
])('offers %s as %s', (stored, offered) => {
  expect(toQuarter(stored)).toBe(offered);
});

it.each([
  [1320, 420, 'From 22:00 tonight until 07:00 the next morning.'],
  [540, 1020, 'From 09:00 until 17:00 the same day.'],
  [540, 540, null],
])('says what from %s until %s means', (from, until, line) => {
  expect(rangeLine(from, until)).toBe(line);
});

it('reads the defaults where a row says nothing, and writes what it has read', () => {
  // A row with each column present but null, which must read like no choice at all.
  const nothing = Object.fromEntries(Object.keys(rowOfPrefs(DEFAULT_PREFS)).map((column) => [column, null]));
  expect(prefsOf(nothing)).toEqual(DEFAULT_PREFS);
  const row = { ...rowOfPrefs(DEFAULT_PREFS), quiet_days: [5, 1, 3], lit_nearby: true, quiet_end: 0 };
  expect(rowOfPrefs(prefsOf(row))).toEqual({ ...row, quiet_days: [1, 3, 5] });
});
