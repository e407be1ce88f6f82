/*
 * Checks the real emoji list together with the search and the cutting into rows, so a change of
 * the list can change the names and numbers expected here.
 */
import { expect, it } from 'vitest';
import { emojiIn } from '../emojiSequences';
import { EMOJI_GROUPS, emojiName } from './emojiNames';
import { rowsOf } from './emojiRows';
import { searchEmoji } from './searchEmoji';

const all = EMOJI_GROUPS.flatMap(({ items }) => items);

it('offers each emoji once, and nothing that is not one', () => {
  // Each entry must be read as exactly one emoji, equal to itself.
  expect(all.map(({ emoji }) => emojiIn(emoji))).toEqual(all.map(({ emoji }) => [emoji]));
  expect(new Set(all.map(({ emoji }) => emoji)).size).toBe(1812);
  expect([emojiName('🇫🇷'), emojiName('👍🏽')]).toEqual(['flag: France', '👍🏽']);
});

it.each([
  ['CAT', ['cat with tears of joy', 'cat with wry smile', 'cat face', 'cat', 'grinning cat']],
  ['cat joy', ['cat with tears of joy']],
  ['cat cat joy', ['cat with tears of joy']],
  ['côte ivo', ['flag: Côte d’Ivoire']],
  ['ivoir', ['flag: Côte d’Ivoire']],
  ['xyzzy', []],
  [' .é ', []],
])('finds by "%s" first %j', (query, names) => {
  // Names that begin with "cat" score 3 and come before "grinning cat". "côte ivo" is cut at the
  // accent into c, te and ivo, which all match. " .é " holds no term and finds nothing.
  const best = searchEmoji(query, 5);
  expect(best.map(({ name }) => name)).toEqual(names);
});

it('finds at most 120', () => {
  expect(searchEmoji('a')).toHaveLength(120);
});

it('cuts groups into rows, and leaves empty ones out', () => {
  const items = all.slice(0, 9);
  const rows = rowsOf(
    [
      { key: 'none', label: 'None', items: [] },
      { key: 'a', label: 'A', items },
      { key: 'b', label: 'B', items: items.slice(0, 1) },
    ],
    8,
  );
  // Nine items at eight columns make rows of 8 and 1.
  expect(rows.map((row) => ('header' in row ? row.header : row.cells.length))).toEqual(['A', 8, 1, 'B', 1]);
});
