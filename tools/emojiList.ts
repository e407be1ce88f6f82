/*
 * Joins two packages into one JSON file: one gives the groups, their order and the versions, the
 * other the names and search words. Emoji that are too new fall out, and the rest become tuples of
 * emoji, name and words. Counts are checked per group and then per kind across the whole list, and
 * a mismatch throws before anything is written. The licences of both packages are written next to
 * the list.
 */
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import named from 'emojibase-data/en/compact.json';
import { format } from 'oxfmt';
import published from 'unicode-emoji-json/data-by-group.json';
import style from '../.oxfmtrc.json';

// Makes the list of emoji that the app offers. Run it by hand after a change: npx tsx tools/emojiList.ts

const TARGET = 'src/expressions/emoji';
/** The version of Unicode's emoji. Phones with an older system draw later ones as empty boxes. */
const NEWEST = 13.1;
const MOST_WORDS = 10;

/**
 * `from` has to match the package's group name exactly, and `count` is what remains after the
 * newer emoji are dropped. An update of the package or another `NEWEST` can call for new counts
 * here and in `kinds`.
 */
const groups = [
  { key: 'smileys', label: 'Smileys', from: 'Smileys & Emotion', count: 155 },
  { key: 'people', label: 'People', from: 'People & Body', count: 349 },
  { key: 'nature', label: 'Animals and nature', from: 'Animals & Nature', count: 146 },
  { key: 'food', label: 'Food and drink', from: 'Food & Drink', count: 123 },
  { key: 'travel', label: 'Travel and places', from: 'Travel & Places', count: 215 },
  { key: 'activities', label: 'Activities', from: 'Activities', count: 84 },
  { key: 'objects', label: 'Objects', from: 'Objects', count: 251 },
  { key: 'symbols', label: 'Symbols', from: 'Symbols', count: 220 },
  { key: 'flags', label: 'Flags', from: 'Flags', count: 269 },
];

/** What the whole list holds of each kind. A package with other data must not change the list unseen. */
const kinds: [name: string, kind: RegExp, count: number][] = [
  ['with a selector', /\uFE0F/, 344],
  ['keycaps', /\u20E3/, 12],
  ['flags', /^(\p{Regional_Indicator}{2}|.+\u{E007F})$/u, 261],
  ['joined', /\u200D/, 219],
  ['with a skin tone', /[\u{1F3FB}-\u{1F3FF}]/u, 0],
];

/** The packages put the selectors into different places. */
const bare = (emoji: string) => emoji.replaceAll('\uFE0F', '');
const names = new Map(named.map(({ unicode, label, tags = [] }) => [bare(unicode), { label, tags }]));

/**
 * Keeps the selectors in the emoji itself and drops them only for the lookup. The label's words
 * come first, so the limit cuts tags before them: “Thumbs Up” with the tags “+1” and “thumbs”
 * gives “thumbs up 1”.
 */
function itemOf(emoji: string): [emoji: string, name: string, words: string] {
  const { label, tags } = names.get(bare(emoji)) ?? fail(`${emoji} has no name.`);
  const words = [label, ...tags].flatMap((text) => text.toLowerCase().match(/[a-z\d]+/g) ?? []);
  return [emoji, label, [...new Set(words)].slice(0, MOST_WORDS).join(' ')];
}

function expectCount(what: string, found: number, count: number) {
  if (found !== count) fail(`${what}: ${found} in place of ${count}.`);
}

function fail(problem: string): never {
  throw new Error(problem);
}

async function main() {
  const list = groups.map(({ key, label, from, count }) => {
    const emojis = published.find(({ name }) => name === from)?.emojis ?? fail(`No group ${from}.`);
    const items = emojis.filter((emoji) => Number(emoji.emoji_version) <= NEWEST).map(({ emoji }) => itemOf(emoji));
    expectCount(label, items.length, count);
    return { key, label, items };
  });
  const all = list.flatMap(({ items }) => items.map(([emoji]) => emoji));
  // One emoji can be of several kinds, so these counts don't add up to the whole.
  for (const [name, kind, count] of kinds) expectCount(name, all.filter((emoji) => kind.test(emoji)).length, count);

  const file = join(TARGET, 'emojiList.json');
  const { code } = await format(file, JSON.stringify(list), style as Parameters<typeof format>[2]);
  writeFileSync(file, code);
  const licences = ['unicode-emoji-json', 'emojibase-data'].map(
    (name) => `${name}\n\n${readFileSync(join('node_modules', name, 'LICENSE'), 'utf8')}`,
  );
  writeFileSync(join(TARGET, 'emojiList.licences.txt'), licences.join('\n\n'));
}

// Nothing catches a failure here, so Node reports the rejected promise and ends with an error
// code.
void main();
