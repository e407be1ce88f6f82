import { compareIds } from '@/backend/models/cursor';
import type { UnreadRow } from '@/backend/models/unread';
import type { Connection } from '@/rooms/people/connection';
import type { Room } from '@/rooms/room';
import { chatRows, groupsOutsideCouples } from '@/rooms/roomKinds';

export type HomeChat = {
  key: string;
  roomId: string;
  name: string;
  /** Whom it is with; null for a circle. */
  person: Connection | null;
  /** What it says where nobody has said anything yet. */
  fallback: string;
  summary: UnreadRow | undefined;
};

/** The user's chats outside couples, those first in which something was said last. */
export function homeChatList(
  connections: readonly Connection[],
  rooms: readonly Room[],
  summaries: ReadonlyMap<string, UnreadRow>,
): HomeChat[] {
  const direct = chatRows(connections, rooms).flatMap((person) =>
    person.roomId
      ? [{ key: person.id, roomId: person.roomId, name: person.name, person, fallback: 'No messages yet' }]
      : [],
  );
  const circles = groupsOutsideCouples(rooms).map(({ id, name, isAdmin }) => ({
    key: id,
    roomId: id,
    name,
    person: null,
    fallback: isAdmin ? "You're the admin" : "You're in this group",
  }));
  return [...direct, ...circles]
    .map((chat) => ({ ...chat, summary: summaries.get(chat.roomId) }))
    .sort((a, b) => compareIds(b.summary?.lastAt ?? '', a.summary?.lastAt ?? ''));
}
