/*
 * Hands out one outbox for each room and connects it to storage, the hold on the room, the network
 * state and the functions that send. The first request for a room builds the outbox and puts it in
 * the owner's map; later ones get that same object.
 */
import { isOnline, onBackOnline } from '@/backend/client/online';
import { loadOutbox, saveOutbox } from '@/backend/data/outbox';
import { createOwnedStore, currentStay } from '@/backend/data/owner';
import { holdRoom, settledRoom } from '@/backend/data/roomHold';
import { cancelParts } from '../files/backgroundUploads';
import { createOutbox, type Outbox } from './outbox';
import { dropFiles, finishUpload, sendItem, takeBack } from './sending';

const outboxes = createOwnedStore(() => new Map<string, Outbox>());

/** The signed-in user's one outbox of a room, whoever asks for it. */
export function outboxOf(roomId: string): Outbox {
  const held = outboxes.get();
  const known = held.get(roomId);
  if (known) return known;
  const { userId, isHere } = currentStay();
  // The user is fixed when the outbox is built, the member is given with each send. Without a
  // user, only a send fails, not the building.
  const road = (memberId: string) => {
    if (!userId) throw new Error('Not signed in.');
    return { roomId, userId, memberId };
  };
  const outbox = createOutbox({
    load: () => loadOutbox(roomId),
    save: (items) => saveOutbox(roomId, items),
    hold: (onUnsent) => holdRoom(roomId, onUnsent),
    settled: () => settledRoom(roomId),
    isOnline,
    onBackOnline,
    // Being async turns a throw from `road` into a rejected promise.
    send: async (item, memberId, handlers) => sendItem(road(memberId), item, handlers),
    finishUpload: async (item, memberId) => finishUpload(road(memberId), item),
    stopUploads: ({ parts = [] }) => cancelParts(parts),
    takeBack,
    dropFiles,
    isCurrent: isHere,
  });
  held.set(roomId, outbox);
  return outbox;
}
