import { reported } from '@/backend/client/report';
import { backoffMs, MAX_TRIES } from '@/backoff';
import type { PassEnd } from './outbox';

const DELIVERED_EVERY_MS = 5_000;

type Release = () => void;

export type SyncCalls = {
  /** The user's own membership in a room; undefined when they are not in it. */
  memberIn(roomId: string): string | undefined;
  /** Where something is stored that waits; not all of these are rooms. */
  storedOutboxes(): Promise<string[]>;
  /** Sends what waits in a room, unless a chat is open there. */
  sendWaiting(roomId: string, memberId: string): Promise<PassEnd>;
  markDeliveredEverywhere(): Promise<void>;
  isOnline(): boolean | null;
  onBackOnline(listener: () => void): Release;
  onFront(listener: () => void): Release;
  /** Tells that more can be sent than before: an upload has ended, or the rooms have changed. */
  onMore(listener: () => void): Release;
};

/** Sends what was left unsent in rooms that no screen shows, until the returned function is called. */
export function startMessagingSync(calls: SyncCalls): Release {
  let isRunning = true;
  let retries = 0;
  let deliveredAt = -Infinity;
  let timer: ReturnType<typeof setTimeout> | undefined;

  async function pass() {
    if (!isRunning || calls.isOnline() === false) return;
    const ends = new Set<PassEnd>();
    for (const roomId of await calls.storedOutboxes().catch(() => [])) {
      const memberId = calls.memberIn(roomId);
      if (!isRunning || ends.has('unreachable')) break;
      if (memberId) ends.add(await sendWaiting(roomId, memberId));
    }
    if (!isRunning) return;
    if (!ends.has('failed') && !ends.has('unreachable')) retries = 0;
    else if (retries < MAX_TRIES) {
      clearTimeout(timer);
      timer = setTimeout(() => void pass(), backoffMs(++retries));
    }
  }

  const sendWaiting = (roomId: string, memberId: string): Promise<PassEnd> =>
    calls.sendWaiting(roomId, memberId).catch((error: unknown) => {
      reported('messaging.resend.room')(error);
      return 'done';
    });

  function kick() {
    clearTimeout(timer);
    retries = 0;
    if (Date.now() - deliveredAt >= DELIVERED_EVERY_MS) {
      deliveredAt = Date.now();
      void calls.markDeliveredEverywhere();
    }
    void pass();
  }

  kick();
  const releases = [calls.onBackOnline(kick), calls.onFront(kick), calls.onMore(() => void pass())];
  return () => {
    isRunning = false;
    clearTimeout(timer);
    for (const release of releases) release();
  };
}
