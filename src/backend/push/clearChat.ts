import { report } from '@/backend/client/report';
import { idOf } from '@/backend/models/fields';
import { findCallWindow } from '@/platform/sound/callWindow';
import { notifications } from '@/platform/background/notifications';
import { chatNotificationIds, type RawPush } from './pushData';

/** Takes away what the phone shows of a room's messages, or of one of them. Never fails. */
export async function clearChatNotification(roomId: string, messageId?: string): Promise<void> {
  if (!idOf(roomId)) return;
  try {
    await findCallWindow()?.clearChat?.(roomId); // what it has drawn stands in one notification for the whole chat
  } catch (error) {
    report(error, 'chatNotification.native');
  }
  try {
    const shown = await notifications.shown();
    const wanted = messageId ? shown.filter(({ data }) => data.messageId === messageId) : shown;
    await Promise.all(chatNotificationIds(wanted, roomId).map((id) => notifications.dismiss(id)));
  } catch (error) {
    report(error, 'chatNotification.presented');
  }
}

/** Does what a push asks for that shows nothing: its messages were read on another phone, or one was deleted. */
export async function clearByPush({ kind, roomId, messageId }: RawPush): Promise<void> {
  if (kind === 'chat-clear' && idOf(roomId)) await clearChatNotification(String(roomId), idOf(messageId) ?? undefined);
}
