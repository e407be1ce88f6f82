/*
 * Checks how unread rows add up to the badges and how a count is written.
 */
import { expect, it } from 'vitest';
import { toUnreadRow } from '@/backend/models/unread';
import { badgeCounts, badgeText } from './badges';

it('counts chats and circles once, a couple’s messages each, and the open room nowhere', () => {
  // `noor` counts by the badge told, `sam` by its kind: 2 chats. `family` adds 1 for its 9
  // messages, `us` all 7. `left` has neither badge nor kind, so its 2 count nowhere.
  const rows = [
    { room_id: 'noor', unread: 3, kind: 'direct', badge: 'chats' },
    { room_id: 'sam', unread: 1, kind: 'direct' },
    { room_id: 'family', unread: 9, badge: 'groups' },
    { room_id: 'us', unread: 7 },
    { room_id: 'read', unread: 0, badge: 'chats' },
    { room_id: 'left', unread: 2 },
  ].map((row) => toUnreadRow(row as Parameters<typeof toUnreadRow>[0]));
  const counts = new Map(rows.map((row) => [row.roomId, row]));
  const kindOf = (id: string) => (id === 'us' ? 'couple' : undefined);
  expect(badgeCounts(counts, kindOf)).toEqual({ chats: 2, groups: 1, couples: 7 });
  expect(badgeCounts(counts, kindOf, 'us')).toEqual({ chats: 2, groups: 1, couples: 0 });
});

// 0.5 is above zero and only then rounded down, hence "0" and not an empty text.
it.each([
  [0, ''],
  [-3, ''],
  [NaN, ''],
  [0.5, '0'],
  [99, '99'],
  [100, '99+'],
])('writes a count of %s as "%s"', (count, text) => {
  expect(badgeText(count)).toBe(text);
});
