import { reported } from '@/backend/client/report';
import { createStore } from '@/store';
import type { Unread } from '../UnreadContext';
import type { Counts } from './unreadState';

/** What is unread for whoever is signed in. What counts it is loaded with the first of them. */
export function createUnread(): Unread & { start(owner: string): () => void } {
  const counts = createStore<Counts>(new Map());
  type Counting = ReturnType<typeof import('./countUnread').countUnread>;
  let counting: Promise<Counting> | null = null;
  const tell = (what: (controller: Counting) => void) => void counting?.then(what, () => {});

  return {
    counts,
    markRead: (roomId, messageId) => tell((controller) => controller.markRead(roomId, messageId)),
    refresh: () => tell((controller) => controller.refresh()),
    /** Counts for one user until released. */
    start(owner) {
      const mine = import('./countUnread').then(({ countUnread }) => countUnread(owner, counts));
      counting = mine;
      mine.then((controller) => counting === mine && controller.start()).catch(reported('unread.start'));
      return () => {
        tell((controller) => controller.stop());
        counting = null;
        counts.set(new Map());
      };
    },
  };
}
