import { useEffect } from 'react';
import { report } from '@/backend/client/report';
import { markOpen } from '@/backend/push/openRooms';
import { chatNotificationIds } from '@/backend/push/pushData';
import { findCallWindow } from '@/platform/callWindow';
import { notifications } from '@/platform/notifications';

/** Keeps the room's messages silent while its chat is the one on screen. */
export function useOnScreenRoom(roomId: string, isOnScreen: boolean): void {
  useEffect(() => (isOnScreen ? markOpen(roomId) : undefined), [roomId, isOnScreen]);
}

/** Takes away what the phone shows of a room's messages, once while the user looks at them. */
export function useClearChatNotification(roomId: string, isSeen: boolean): void {
  useEffect(() => {
    if (isSeen) void clearChatNotification(roomId);
  }, [roomId, isSeen]);
}

/** Never fails. */
export async function clearChatNotification(roomId: string): Promise<void> {
  if (!/^[\da-f-]{36}$/i.test(roomId)) return;
  try {
    await findCallWindow()?.clearChat?.(roomId);
  } catch (error) {
    report(error, 'chatNotification.native');
  }
  try {
    const shown = await notifications.shown();
    await Promise.all(chatNotificationIds(shown, roomId).map((id) => notifications.dismiss(id)));
  } catch (error) {
    report(error, 'chatNotification.presented');
  }
}
