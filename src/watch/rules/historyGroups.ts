import type { WatchHistoryEntry } from '../data/sessions';
import type { WatchItem } from '../watch';
import { itemKey } from './items';

export type HistoryFilter = 'together' | 'alone';

/** What several people have watched of one thing, the newest first. */
export type HistoryGroup = { key: string; item: WatchItem; rows: WatchHistoryEntry[] };

/** When it was watched in that way; null when it never was. */
export const watchedAt = ({ togetherAt, aloneAt }: WatchHistoryEntry, filter: HistoryFilter): number | null =>
  filter === 'together' ? togetherAt : aloneAt;

/** The rows by what was watched, in two parts: what the user hasn't finished, and the rest. */
export function historyGroups(
  rows: readonly WatchHistoryEntry[],
  filter: HistoryFilter,
  isLeftOff: (rows: readonly WatchHistoryEntry[]) => boolean,
): { leftOff: HistoryGroup[]; earlier: HistoryGroup[] } {
  const groups = new Map<string, HistoryGroup>();
  for (const row of rows) {
    if (watchedAt(row, filter) === null) continue;
    const key = itemKey(row.item);
    const group = groups.get(key);
    if (group) group.rows.push(row);
    else groups.set(key, { key, item: row.item, rows: [row] });
  }
  const all = [...groups.values()];
  return {
    leftOff: all.filter((group) => isLeftOff(group.rows)),
    earlier: all.filter((group) => !isLeftOff(group.rows)),
  };
}

const itemsIn = (rows: readonly WatchHistoryEntry[]): number => new Set(rows.map(({ item }) => itemKey(item))).size;

/** How many things there are of each kind, whoever watched them how often. */
export function historyCounts(rows: readonly WatchHistoryEntry[], me: string, now: Date) {
  const month = new Date(now.getFullYear(), now.getMonth()).getTime();
  return {
    together: itemsIn(rows.filter(({ togetherAt }) => togetherAt !== null)),
    thisMonth: itemsIn(rows.filter(({ updatedAt }) => updatedAt >= month)),
    unfinished: itemsIn(rows.filter(({ userId, finished }) => userId === me && !finished)),
  };
}
