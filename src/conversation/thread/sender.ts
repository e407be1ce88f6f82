import type { Message } from '@/backend/models/message';
import type { RoomPerson } from '@/rooms/room';

/** Who sent a message, also where they have left since and come back as another member. */
export const senderOf = (
  { senderMemberId, senderUserId }: Pick<Message, 'senderMemberId' | 'senderUserId'>,
  people: readonly RoomPerson[],
): RoomPerson | undefined =>
  people.find(({ memberId }) => memberId === senderMemberId) ?? people.find(({ userId }) => userId === senderUserId);
