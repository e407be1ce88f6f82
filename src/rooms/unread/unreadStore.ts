import { createStore } from '@/store';
import type { Unread } from '../UnreadContext';

/** Nothing is unread until the app has rooms to show. */
export const createUnread = (): Unread => ({
  counts: createStore(new Map()),
  markRead: () => {},
  refresh: () => {},
});
