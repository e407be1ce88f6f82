/*
 * Checks quiet hours against a table of moments, for a span that crosses midnight and for one
 * within a single day.
 */
import { expect, it } from 'vitest';
import { DEFAULT_PREFS } from '@/settings/notifications/notificationPrefs';
import { inQuietHours } from './quietHours';

const nights = { ...DEFAULT_PREFS, quietOn: true }; // from 23:00 to 6:30, from Monday to Friday
/**
 * Minutes since midnight, so 720 to 780, on Sundays only.
 */
const noon = { ...nights, quietStart: 12 * 60, quietEnd: 13 * 60, quietDays: [7] };

// The start is inside and the end outside. Hours after midnight belong to the day on which the
// night began: Saturday 1:00 counts as Friday's, and Monday 5:00 is quiet only when Sunday, day 7,
// is chosen. Equal start and end mean no quiet at all.
it.each([
  ['Friday 23:00', nights, true],
  ['Friday 22:59', nights, false],
  ['Saturday 1:00', nights, true],
  ['Saturday 6:30', nights, false],
  ['Saturday 23:30', nights, false],
  ['Sunday 1:00', nights, false],
  ['Monday 5:00', nights, false],
  ['Monday 5:00', { ...nights, quietDays: [7] }, true],
  ['Sunday 12:59', noon, true],
  ['Sunday 13:00', noon, false],
  ['Saturday 12:30', noon, false],
  ['Friday 23:30', { ...nights, quietOn: false }, false],
  ['Friday 23:30', { ...nights, quietEnd: nights.quietStart }, false],
])('%s', (when, prefs, expected) => {
  const [day = '', clock = ''] = when.split(' ');
  const [hour = 0, minute = 0] = clock.split(':').map(Number);
  // Friday gives 1 and Monday 4. A day that isn't in this list would give 0, the last of April, so
  // a new row needs its day added here.
  const date = 1 + ['Friday', 'Saturday', 'Sunday', 'Monday'].indexOf(day); // the first of May 2026 is a Friday
  expect(inQuietHours(prefs, new Date(2026, 4, date, hour, minute))).toBe(expected);
});
