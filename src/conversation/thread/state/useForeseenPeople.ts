import type { Room, RoomPerson } from '@/rooms/room';
import { isDirect } from '@/rooms/roomKinds';
import { useRoomStores } from '@/rooms/RoomsContext';
import { useStore } from '@/store';

const NOBODY: readonly RoomPerson[] = [];

/** Who is in a chat. The other one of a chat for two is known before its people have been read. */
export function useForeseenPeople(
  room: Room | undefined,
  people: readonly RoomPerson[] = NOBODY,
): readonly RoomPerson[] {
  const connections = useStore(useRoomStores().connections);
  if (people.length > 0 || !room || !isDirect(room)) return people;
  const other = connections.find(({ roomId }) => roomId === room.id);
  if (!other) return people;
  const { userId, name, tone } = other;
  return [{ memberId: '', userId, name, tone, role: '', isSelf: false }];
}
