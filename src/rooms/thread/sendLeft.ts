/*
 * Connects the messaging sync to the user's rooms, their stored outboxes and the events after
 * which more may be sendable. An interrupted pick is taken up first, without waiting for it, and
 * its failure is only reported.
 */
import { isOnline, onBackOnline } from '@/backend/client/online';
import { reported } from '@/backend/client/report';
import { storedOutboxes } from '@/backend/data/outbox';
import { runForRoom } from '@/backend/data/roomHold';
import { sendInterruptedPick } from '../picking/interruptedPick';
import { onFrontChange } from '@/platform/background/foreground';
import type { Store } from '@/store';
import { onUploadFinished } from '../files/backgroundUploads';
import { markDeliveredEverywhere } from '../receipts';
import type { Room } from '../room';
import { startMessagingSync } from './messagingSync';
import type { PassEnd } from './outbox';
import { outboxOf } from './outboxes';

/** Sends what was left unsent in the user's rooms, until the returned function is called. */
export function sendLeft(rooms: Pick<Store<readonly Room[]>, 'get' | 'subscribe'>): () => void {
  // Looked up at each call, because the list of rooms may change meanwhile; undefined for a room
  // that isn't in it.
  const memberIn = (roomId: string) => rooms.get().find(({ id }) => id === roomId)?.memberId;
  sendInterruptedPick(memberIn).catch(reported('messaging.pick'));
  return startMessagingSync({
    memberIn,
    storedOutboxes,
    async sendWaiting(roomId, memberId) {
      // This stays the answer if the callback below isn't run.
      let end: PassEnd = 'done';
      await runForRoom(roomId, async () => {
        end = await outboxOf(roomId).pass(memberId);
      });
      return end;
    },
    markDeliveredEverywhere,
    isOnline,
    onBackOnline,
    // Coming to the front calls the listener, leaving it doesn't.
    onFront: (listener) => onFrontChange((inFront) => inFront && listener()),
    onMore(listener) {
      // Both subscriptions must end together, hence the one function that releases them.
      const releases = [onUploadFinished(listener), rooms.subscribe(listener)];
      return () => releases.forEach((release) => release());
    },
  });
}
