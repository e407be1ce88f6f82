import { counted } from '@/counted';
import type { Room, RoomMember } from '@/rooms/room';
import { isDirect } from '@/rooms/roomKinds';

const KIND_LABEL = { friends: 'Friends', family: 'Family', couple: 'Couples room', direct: 'Chat' } as const;

export const peopleCount = (count: number): string => counted(count, 'person', 'people');

/** What stands over a room's name. The count is missing until it is known. */
export const roomLine = ({ kind }: Pick<Room, 'kind'>, count?: number): string =>
  count === undefined ? KIND_LABEL[kind] : `${KIND_LABEL[kind]} · ${peopleCount(count)}`;

type Told = {
  /** Of their birthday. */
  sign: string | null;
  /** The user has a chat with them. */
  canMessage: boolean;
};

/** What stands under a member's name, and whether it tells of their part in the room. */
export function memberLine(
  { isAdmin, hasStarted, isSelf }: Pick<RoomMember, 'isAdmin' | 'hasStarted' | 'isSelf'>,
  room: Pick<Room, 'kind'>,
  { sign, canMessage }: Told,
): { words: string | undefined; hasRole: boolean } {
  const role = hasStarted && !isDirect(room) ? 'Started this circle · Admin' : isAdmin ? 'Admin' : null;
  const known = [role, sign].filter(Boolean).join(' · ');
  return { words: known || (isSelf || canMessage ? undefined : 'No chat yet'), hasRole: role !== null };
}
