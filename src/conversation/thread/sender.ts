import type { Message } from '@/backend/models/message';
import { initialOf } from '@/design/type/initial';
import type { RoomPerson } from '@/rooms/room';
import type { LineSender } from './threadRow';

/** Who sent a message, also where they have left since and come back as another member. */
export const senderOf = (
  { senderMemberId, senderUserId }: Pick<Message, 'senderMemberId' | 'senderUserId'>,
  people: readonly RoomPerson[],
): RoomPerson | undefined =>
  people.find(({ memberId }) => memberId === senderMemberId) ?? people.find(({ userId }) => userId === senderUserId);

/** What a line shows of its sender, who may be among the room's people no more. */
export const faceOf = (sender: Pick<RoomPerson, 'name' | 'tone'> | null | undefined): LineSender => ({
  who: initialOf(sender?.name ?? '') || '?',
  tone: sender?.tone ?? 'neutral',
  ...(sender?.name && { name: sender.name }),
});
