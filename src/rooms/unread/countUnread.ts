import { currentOwner } from '@/backend/data/owner';
import { markRoomRead, readUnread } from '@/backend/data/unread';
import { clearChatNotification } from '@/backend/push/clearChat';
import { isMessagePush } from '@/backend/push/pushData';
import { frameOut } from '@/frameOut';
import { notifications } from '@/platform/background/notifications';
import { readCachedList, saveCachedList } from '../cache/messageCache';
import { whileInFront } from '../whileInFront';
import { createUnreadController, type UnreadFeed, type UnreadStores } from './unreadController';

const POLL_MS = 30_000;

/** Counts for a user what the backend says is unread. */
export const countUnread = (owner: string, stores: UnreadStores) =>
  createUnreadController(owner, stores, {
    read: readUnread,
    async mark(roomId, messageId) {
      await frameOut(); // often that of the very message
      if (owner === currentOwner()) await markRoomRead(roomId, messageId);
    },
    onRead: (roomId) => void clearChatNotification(roomId),
    listen: pushAndPollFeed,
    load: (name) => readCachedList(owner, name),
    save: (name, value) => saveCachedList(owner, name, value),
  });

/** Hears of each message that is pushed, and looks again while the app is in front and whenever it comes back. */
function pushAndPollFeed({ cursor, resync }: UnreadFeed): () => void {
  const releases = [
    notifications.onArrival(({ data }) => {
      if (isMessagePush(data)) cursor();
    }),
    whileInFront(POLL_MS, resync),
  ];
  return () => releases.forEach((release) => release());
}
