import list from './emojiList.json';

export type EmojiItem = {
  emoji: string;
  /** As Unicode publishes it, in English. */
  name: string;
  /** What it is found by: words of small letters and digits, with a space between two. */
  words: string;
};

export type EmojiGroup = { key: string; label: string; items: readonly EmojiItem[] };

export const EMOJI_GROUPS: readonly EmojiGroup[] = list.map(({ key, label, items }) => ({
  key,
  label,
  items: items.map(([emoji = '', name = '', words = '']) => ({ emoji, name, words })),
}));

const names = new Map(EMOJI_GROUPS.flatMap(({ items }) => items.map(({ emoji, name }) => [emoji, name])));

/** What a screen reader says for it: its name, or itself when it isn't in the list. */
export const emojiName = (emoji: string): string => names.get(emoji) ?? emoji;
