/*
 * Checks `splitName` on stray spaces and line breaks, on names that already end a sentence, and on
 * a blank one.
 */
import { expect, it } from 'vitest';
import { splitName } from './splitName';

it.each([
  ['  The   Sunday\n runners ', { lead: 'The Sunday', strong: 'runners.' }],
  ['Us!', { strong: 'Us!' }],
  ['Who is home?', { lead: 'Who is', strong: 'home?' }],
  [' ', { strong: '.' }],
])('makes a title of %j', (name, title) => {
  expect(splitName(name)).toEqual(title);
});
