import { CHECK_IN_ORDER, type FlareKind } from '@/backend/models/checkIns';
import type { Room, RoomKind } from '@/rooms/room';
import { groupsOutsideCouples, isCouple } from '@/rooms/roomKinds';

export const checkInsFor = (kind: RoomKind): FlareKind[] =>
  CHECK_IN_ORDER.filter((checkIn) => checkIn !== 'come_home' || kind === 'couple');

/** Where a check-in can go: to the couple whose room it was started from, or to one of the circles. */
type ComposerRooms = { toCouple: true } | { toCouple: false; rooms: Room[]; start: Room | null };

export function composerRooms(rooms: readonly Room[], roomId: string | null | undefined): ComposerRooms {
  if (rooms.some((room) => room.id === roomId && isCouple(room))) return { toCouple: true };
  const groups = groupsOutsideCouples(rooms);
  return { toCouple: false, rooms: groups, start: groups.find((room) => room.id === roomId) ?? groups[0] ?? null };
}
