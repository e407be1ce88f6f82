/*
 * Checks when pauses and feelings end, and which pause a link asks for, against tables of local
 * times. Each row passes its own start, so the results hang on the time zone set below and not on
 * the real clock.
 */
import { expect, it, vi } from 'vitest';
import { expiryFrom, type FeelingFor, feelingUntil } from './feelingEnd';
import { type DarkKey, darkKeyFrom, darkUntilFor } from './pauseLengths';

// The dates are built from local parts, so in a zone without these clock changes the March and
// October rows would fail.
vi.stubEnv('TZ', 'Europe/Berlin');
/** A time there on a day of 2025. The clocks go on an hour on 30 March, and back on 26 October. */
const on = (month: number, day: number, hour: number, minute = 0, second = 0) =>
  new Date(2025, month - 1, day, hour, minute, second);

// "back" lasts 24 real hours: from 20:00 it ends at 21:00 when an hour is skipped, and at 19:00
// when one is repeated.
it.each<[DarkKey, Date, Date]>([
  ['1h', on(3, 30, 1, 30), on(3, 30, 3, 30)],
  ['back', on(3, 29, 20), on(3, 30, 21)],
  ['back', on(10, 25, 20), on(10, 26, 19)],
  ['till', on(5, 1, 17, 59, 59), on(5, 1, 18)],
  ['till', on(5, 1, 18), on(5, 2, 18)],
  ['till', on(3, 29, 18, 30), on(3, 30, 18)],
  ['today', on(3, 30, 0, 30), on(3, 30, 23, 59)],
  ['today', on(5, 31, 23, 30), on(6, 1, 0, 30)],
])('a pause of "%s" from %s ends %s', (key, now, end) => {
  expect(darkUntilFor(key, now)).toEqual(end);
});

it.each<[{ for?: string; hours?: string }, Date, DarkKey]>([
  [{ for: 'back', hours: '1' }, on(5, 1, 9), 'back'],
  [{ for: 'ever', hours: '20' }, on(5, 1, 9), 'back'],
  [{ hours: '1' }, on(5, 1, 17), '1h'], // both end at 18:00
  ...['0', '-2', 'soon', 'Infinity', '', undefined].map((hours): [object, Date, DarkKey] => [
    { hours },
    on(5, 1, 9),
    'till',
  ]),
])('a link with %o at %s means "%s"', (params, now, key) => {
  expect(darkKeyFrom(params, now)).toBe(key);
});

// The fourth value is what feelingUntil gives where it differs: at 23:59:30 the end at 23:59:00
// has passed, so the next day's counts.
it.each<[FeelingFor, Date, Date, Date?]>([
  ['2h', on(3, 30, 1, 30), on(3, 30, 4, 30)],
  ['tonight', on(3, 30, 1), on(3, 30, 23, 59)],
  ['tonight', on(12, 31, 23, 59, 30), on(12, 31, 23, 59), new Date(2026, 0, 1, 23, 59)],
  ['tomorrow', on(10, 25, 23, 59), on(10, 26, 23, 59)],
])('a feeling shared for "%s" at %s ends %s', (choice, now, end, ahead = end) => {
  expect(expiryFrom(choice, now)).toEqual(end);
  expect(feelingUntil(choice, now)).toEqual(ahead);
});
