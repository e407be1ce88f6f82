import { CHECK_IN_ORDER, type FlareKind } from '@/backend/models/checkIns';
import type { Connection } from '@/rooms/people/connection';
import type { Room, RoomKind } from '@/rooms/room';
import { groupsOutsideCouples, isCouple } from '@/rooms/roomKinds';

export const checkInsFor = (kind: RoomKind): FlareKind[] =>
  CHECK_IN_ORDER.filter((checkIn) => checkIn !== 'come_home' || kind === 'couple');

/**
 * Where a check-in can go: to the couple whose room it was started from, or to one of the circles. Started from somebody
 * whom the user knows alone, it begins with them.
 */
type ComposerRooms = { toCouple: true } | { toCouple: false; rooms: Room[]; start: Room | null };

export function composerRooms(
  rooms: readonly Room[],
  roomId: string | null | undefined,
  connections: readonly Pick<Connection, 'roomId' | 'name'>[] = [],
): ComposerRooms {
  if (rooms.some((room) => room.id === roomId && isCouple(room))) return { toCouple: true };
  const groups = groupsOutsideCouples(rooms);
  const line = rooms.find((room) => room.id === roomId && room.kind === 'direct');
  const other = connections.find((connection) => connection.roomId === roomId);
  const offered = line && other ? [{ ...line, name: other.name }, ...groups] : groups;
  return { toCouple: false, rooms: offered, start: offered.find(({ id }) => id === roomId) ?? offered[0] ?? null };
}
