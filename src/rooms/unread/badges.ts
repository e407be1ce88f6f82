import type { Badge, UnreadRow } from '@/backend/models/unread';

export type Badges = Record<Badge, number>;

/** The badge that counts a room of this kind. */
function badgeOfKind(kind: string | null | undefined): Badge | null {
  if (!kind) return null;
  if (kind === 'direct') return 'chats';
  return kind === 'couple' ? 'couples' : 'groups';
}

/** What is unread on each badge: chats and circles count as one each, a couple's room by its messages. */
export function badgeCounts(
  counts: ReadonlyMap<string, UnreadRow>,
  kindOf: (roomId: string) => string | null | undefined,
  openRoomId?: string | null,
): Badges {
  const badges = { chats: 0, groups: 0, couples: 0 };
  for (const { roomId, unread, kind, badge: told } of counts.values()) {
    const badge = told ?? badgeOfKind(kind ?? kindOf(roomId));
    if (!badge || unread <= 0 || roomId === openRoomId) continue;
    badges[badge] += badge === 'couples' ? unread : 1;
  }
  return badges;
}

/** What the tab of the circles counts, which has the chats too. */
export const circlesBadge = ({ chats, groups }: Badges): number => chats + groups;

/** A count as a badge writes it; nothing where there is nothing to count. */
export function badgeText(count: number): string {
  if (!Number.isFinite(count) || count <= 0) return '';
  return count > 99 ? '99+' : String(Math.floor(count));
}
