/*
 * Holds the two stores that screens read and hands their calls to a controller whose code is
 * imported on demand. `start` keeps the promise of that controller in `counting`, and `tell`
 * queues on it: a call made during the import is delivered afterwards, and one made while
 * `counting` is null does nothing.
 */
import { report } from '@/backend/client/report';
import { createStore } from '@/store';
import type { Unread } from '../UnreadContext';
import type { Counts } from './unreadState';

/** What is unread for whoever is signed in. What counts it is loaded with the first of them. */
export function createUnread(): Unread & { start(owner: string): () => void } {
  const counts = createStore<Counts>(new Map());
  const isAsking = createStore(false);
  type Counting = ReturnType<typeof import('./countUnread').countUnread>;
  let counting: Promise<Counting> | null = null;
  const tell = (what: (controller: Counting) => void) => void counting?.then(what, () => {});

  return {
    counts,
    isAsking,
    markRead: (roomId, messageId) => tell((controller) => controller.markRead(roomId, messageId)),
    refresh: () => tell((controller) => controller.refresh()),
    /** Counts for one user until released. */
    start(owner) {
      const mine = import('./countUnread').then(({ countUnread }) => countUnread(owner, { counts, isAsking }));
      counting = mine;
      isAsking.set(true);
      // The user may have been released or replaced during the import; `counting` is then no
      // longer `mine`, and this controller isn't started.
      mine
        .then((controller) => counting === mine && controller.start())
        .catch((error: unknown) => {
          report(error, 'unread.start');
          isAsking.set(false);
        });
      return () => {
        // Comes before `counting` is cleared, because `tell` looks there at the moment of the
        // call.
        tell((controller) => controller.stop());
        counting = null;
        counts.set(new Map());
        isAsking.set(false);
      };
    },
  };
}
