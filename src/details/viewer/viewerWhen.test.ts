/*
 * Pins how the wording depends on whether the day or only the year is that of now, and that
 * unreadable text yields nothing.
 */
import { expect, it } from 'vitest';
import { viewerWhen } from './viewerWhen';

const at = (...parts: [number, number, number, number, number]) => new Date(...parts).toISOString();

it.each([
  [at(2024, 5, 10, 9, 5), 'Today, 9:05'],
  [at(2024, 5, 9, 23, 59), '9 Jun, 23:59'],
  [at(2023, 2, 3, 21, 40), '3 Mar 2023, 21:40'],
  ['yesterday', ''],
])('tells of %s as %s', (time, words) => {
  // Now is 0:01 on 10 June, as months count from 0, so 23:59 just two minutes earlier already gets
  // a date.
  expect(viewerWhen(time, new Date(2024, 5, 10, 0, 1).getTime())).toBe(words);
});
