import { useEffect } from 'react';
import { clearChatNotification } from '@/backend/push/clearChat';
import { markOpen } from '@/backend/push/openRooms';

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
