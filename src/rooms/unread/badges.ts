import type { Badge, UnreadRow } from '@/backend/models/unread';

/** The badge that counts a room of this kind. */
export function badgeOfKind(kind: string | null | undefined): Badge | null {
  if (!kind) return null;
  if (kind === 'direct') return 'chats';
  return kind === 'couple' ? 'couples' : 'groups';
}

/** What is unread on each badge: chats and circles count as one each, a couple's room by its messages. */
export function badgeCounts(
  counts: ReadonlyMap<string, UnreadRow>,
  kindOf: (roomId: string) => string | null | undefined,
  openRoomId?: string | null,
): Record<Badge, number> {
  const badges = { chats: 0, groups: 0, couples: 0 };
  for (const { roomId, unread, kind, badge: told } of counts.values()) {
    const badge = told ?? badgeOfKind(kind ?? kindOf(roomId));
    if (!badge || unread <= 0 || roomId === openRoomId) continue;
    badges[badge] += badge === 'couples' ? unread : 1;
  }
  return badges;
}
