import type { ToneKey } from '@/backend/models/tone';
import { initialOf } from '@/design/type/initial';
import type { RoomPerson } from './room';

/** Who sent a line of a chat, when it wasn't the user. `who` is the first letter of the name. */
export type LineSender = { who: string; tone: ToneKey; name?: string };

/** What a line shows of its sender, who may be among the room's people no more. */
export const faceOf = (sender: Pick<RoomPerson, 'name' | 'tone'> | null | undefined): LineSender => ({
  who: initialOf(sender?.name ?? '') || '?',
  tone: sender?.tone ?? 'neutral',
  ...(sender?.name && { name: sender.name }),
});

/** What a person of a room is called, for the user among them too. Who has left may have no name any more. */
export const calledHere = (person: Pick<RoomPerson, 'name' | 'isSelf'> | null | undefined): string =>
  person?.isSelf ? 'You' : person?.name || 'Someone';
