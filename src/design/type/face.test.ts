/*
 * Checks which font name a weight gets and what counts as the first character of a name.
 */
import { expect, it } from 'vitest';
import { face } from './face';
import { initialOf } from './initial';

// Weights are looked up as strings, so the number 700 finds nothing and falls back to Regular, as
// "bold" does.
it.each<[unknown, string]>([
  ['200', 'Geologica-Light'],
  ['400', 'Geologica-Regular'],
  ['500', 'Geologica-Medium'],
  ['600', 'Geologica-SemiBold'],
  ['900', 'Geologica-Bold'],
  ['bold', 'Geologica-Regular'],
  [700, 'Geologica-Regular'],
  [undefined, 'Geologica-Regular'],
])('sets the weight %s in %s', (weight, name) => {
  // Another family and the italic flag go in to show that they change nothing.
  expect(face('Another', weight, true)).toBe(name);
});

it.each([
  ['  kite', 'K'],
  ['   ', ''],
  ['e\u0301lodie', 'E\u0301'],
  ['🇩🇪 Anna', '🇩🇪'],
  ['👩‍👩‍👧 us', '👩‍👩‍👧'],
  ['👋🏽hi', '👋🏽'],
  ['❤️', '❤️'],
  ['🏴󠁧󠁢󠁳󠁣󠁴󠁿!', '🏴󠁧󠁢󠁳󠁣󠁴󠁿'],
  ['𝒜da', '𝒜'],
  ['1️⃣st', '1️⃣'],
])('takes the first character of "%s" whole', (name, initial) => {
  expect(initialOf(name)).toBe(initial);
});
