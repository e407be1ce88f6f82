/*
 * Checks that history rows are gathered by what was watched, across users, and then split and
 * counted. One set of rows serves both tests, so a change to it shifts the expected groups and the
 * counts alike.
 */
import { expect, it } from 'vitest';
import type { WatchHistoryEntry } from '../data/sessions';
import type { WatchItem } from '../watch';
import { historyCounts, historyGroups } from './historyGroups';

const film = (name: string): WatchItem => ({ source: 'youtube', videoId: name, url: null, title: null });
const row = (userId: string, name: string, more: Partial<WatchHistoryEntry> = {}) =>
  ({
    id: `${userId} ${name}`,
    userId,
    item: film(name),
    finished: false,
    updatedAt: Date.UTC(2026, 4, 20),
    togetherAt: 1,
    aloneAt: null,
    ...more,
  }) as WatchHistoryEntry;

/**
 * Lake has a row from each user, and river is the only thing not watched together and the only one
 * from April.
 */
const rows = [
  row('noor', 'lake'),
  row('me', 'hill', { finished: true }),
  row('me', 'lake', { finished: true, aloneAt: 2 }),
  row('me', 'river', { togetherAt: null, aloneAt: 2, updatedAt: Date.UTC(2026, 3, 20) }),
  row('me', 'wood'),
];
const leftOff = (group: readonly WatchHistoryEntry[]) =>
  group.some(({ userId, finished }) => userId === 'me' && !finished);

it('puts first what the user has not finished, and shows each thing once for all who watched it', () => {
  const named = (filter: 'together' | 'alone') => {
    const groups = historyGroups(rows, filter, leftOff);
    const names = (of: typeof groups.earlier) => of.map(({ item, rows: all }) => `${item.videoId} ${all.length}`);
    return [names(groups.leftOff), names(groups.earlier)];
  };
  // Noor's unfinished lake stays in the second part because `leftOff` looks only at rows of "me".
  expect(named('together')).toEqual([['wood 1'], ['lake 2', 'hill 1']]); // the other's unfinished one is no reason
  expect(named('alone')).toEqual([['river 1'], ['lake 1']]);
});

it('counts things, not rows', () => {
  // Lake, hill and wood make 3 for together and for May; river and wood are the 2 unfinished. The
  // rows' dates lie mid-month, so the local time zone can't move them into another month.
  expect(historyCounts(rows, 'me', new Date(2026, 4, 31))).toEqual({ together: 3, thisMonth: 3, unfinished: 2 });
  expect(historyCounts([], 'me', new Date())).toEqual({ together: 0, thisMonth: 0, unfinished: 0 });
});
