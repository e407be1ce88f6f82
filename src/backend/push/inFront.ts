import type { Presentation } from '@/platform/background/notifications.types';
import { secretChatOf } from './openRooms';
import { type RawPush, senderOf } from './pushData';

const HIDDEN: Presentation = { banner: false, list: false, sound: false };

type Arrival = {
  data: RawPush;
  me: string | null;
  openRoom: string | null;
  /** Whether a room is on screen, when more than one can be. */
  isOpen?: (roomId: string) => boolean;
  /** A call is running or ringing. */
  busy: boolean;
};

/** How a push shows while the app is in front. */
export function inFront({ data, me, openRoom, isOpen = (roomId) => roomId === openRoom, busy }: Arrival): Presentation {
  const { kind, roomId } = data;
  const isOfChat = kind === 'message' || kind === 'flare';
  if (!isOfChat && kind !== 'join' && kind !== 'invite') return HIDDEN;
  if (me && senderOf(data) === me) return HIDDEN;
  const isElsewhere = data.game || data.watch || data.plan; // the chat alone doesn't show what it is about
  if (isOfChat && !isElsewhere && typeof roomId === 'string' && roomId) {
    if (isOpen(data.secret ? secretChatOf(roomId) : roomId)) return HIDDEN;
  }
  return { banner: !busy, list: true, sound: !busy };
}
