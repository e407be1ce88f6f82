import type { Room } from './room';

type Kind = Pick<Room, 'kind'>;

export const isCouple = (room: Kind): boolean => room.kind === 'couple';
export const notCouple = (room: Kind): boolean => room.kind !== 'couple';
export const isDirect = (room: Kind): boolean => room.kind === 'direct';
export const isGroup = (room: Kind): boolean => notCouple(room) && !isDirect(room);

export const roomsOutsideCouples = <R extends Kind>(rooms: readonly R[]): R[] => rooms.filter(notCouple);
export const groupsOutsideCouples = <R extends Kind>(rooms: readonly R[]): R[] => rooms.filter(isGroup);

/** The items that don't belong to a couple's room. One without a room stays in. */
export function outsideCouples<Item>(
  items: readonly Item[],
  roomIdOf: (item: Item) => string | null | undefined,
  rooms: readonly Pick<Room, 'id' | 'kind'>[],
): Item[] {
  const couples = new Set<string | null | undefined>(rooms.filter(isCouple).map((room) => room.id));
  return items.filter((item) => !couples.has(roomIdOf(item)));
}

/** The connections that have a chat. Its room can be missing among the rooms while these are still being read. */
export function chatRows<Connection extends { status: string; roomId: string | null }>(
  connections: readonly Connection[],
  rooms: readonly Pick<Room, 'id' | 'kind'>[],
): Connection[] {
  const kinds = new Map(rooms.map((room) => [room.id, room.kind]));
  return connections.filter(
    ({ status, roomId }) => status === 'accepted' && roomId && (kinds.get(roomId) ?? 'direct') === 'direct',
  );
}
