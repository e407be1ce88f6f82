/*
 * Checks that case and outer spaces do not matter, and that unknown or missing words give null.
 */
import { expect, it } from 'vitest';
import { liveEmojiFor } from './emojiTable';

it.each([
  [' Thank You ', 'thanks'],
  ['Home now', 'homesafe'],
  ['steady', 'calm'],
  ['low', 'low'],
  ['smile', null],
  ['constructor', null],
  ['', null],
  [undefined, null],
])('the emoji for "%s" is %s', (word, name) => {
  expect(liveEmojiFor(word)).toBe(name);
});
