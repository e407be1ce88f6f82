import type { EmojiGroup, EmojiItem } from './emojiNames';

/** A line of the grid: the name of a group, or some of its emoji. */
export type EmojiRow = { key: string; header: string } | { key: string; cells: readonly EmojiItem[] };

export const headerKey = (group: string) => `h-${group}`;

/** The groups as rows. Those without emoji have none. */
export function rowsOf(groups: readonly EmojiGroup[], columns: number): EmojiRow[] {
  return groups.flatMap(({ key, label, items }) => {
    if (items.length === 0) return [];
    const rows: EmojiRow[] = [{ key: headerKey(key), header: label }];
    for (let at = 0; at < items.length; at += columns) {
      rows.push({ key: `${key}-${at}`, cells: items.slice(at, at + columns) });
    }
    return rows;
  });
}
