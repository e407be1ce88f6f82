import { EMOJI_GROUPS, type EmojiItem } from './emojiNames';

const MOST = 120;

/** The emoji that match every word of the query, the best first. */
export function searchEmoji(query: string, limit = MOST): EmojiItem[] {
  const terms = query.toLowerCase().match(/[a-z\d]+/g);
  if (!terms) return [];
  const found = EMOJI_GROUPS.flatMap(({ items }) => items).flatMap((item) => {
    const scores = terms.map((term) => score(item, term));
    return scores.includes(0) ? [] : { item, score: scores.reduce((sum, one) => sum + one) };
  });
  found.sort((a, b) => b.score - a.score); // equal ones keep their order
  return found.slice(0, limit).map(({ item }) => item);
}

/** 0 when the term doesn't match. */
function score({ name, words }: EmojiItem, term: string): number {
  const spoken = name.toLowerCase();
  if (spoken.startsWith(term)) return 3;
  if (` ${words}`.includes(` ${term}`)) return 2;
  return spoken.includes(term) ? 1 : 0;
}
