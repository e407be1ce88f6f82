import type { Connection } from '@/circles/connection';
import type { Room } from '@/rooms/room';

/** Whom a planned call is with: a person, or a circle. */
export function placeOf(roomId: string, rooms: readonly Room[], connections: readonly Connection[]): string {
  const room = rooms.find(({ id }) => id === roomId);
  if (!room) return 'your circle';
  if (room.kind !== 'direct') return room.name;
  return connections.find((connection) => connection.roomId === roomId)?.name ?? 'them';
}
