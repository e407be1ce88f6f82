import type { AppNotification } from '@/platform/notifications.types';
import { idOf } from './idOf';

type Shown = Pick<AppNotification, 'id' | 'data'>;

/** Those of the shown notifications that tell of a room's messages: whoever opens the chat has seen them. */
export function chatNotificationIds(shown: readonly Shown[], roomId: string): string[] {
  if (!idOf(roomId)) return [];
  const ofChat = shown.filter(
    ({ id, data }) =>
      id === `room-${roomId}` || (data.roomId === roomId && (data.kind === 'message' || data.kind === 'reaction')),
  );
  return [...new Set(ofChat.map(({ id }) => id))];
}
