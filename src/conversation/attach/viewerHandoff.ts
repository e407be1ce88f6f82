import { createOwnedStore } from '@/backend/data/owner';
import type { Message } from '@/backend/models/message';
import { calledHere } from '@/rooms/lineSender';
import type { RoomPerson } from '@/rooms/room';
import { senderOf } from '../thread/sender';

/** One page of the full-screen viewer. */
export type ViewerItem = {
  /** The message. */
  id: string;
  kind: 'photo' | 'video';
  /** Where the backend keeps the file, in the bucket "media". */
  path: string;
  thumbPath: string | null;
  /** Who sent it. */
  who: string;
  createdAt: string;
};

/** `start` is the page to show first. */
export type ViewerHandoff = { roomId: string; items: ViewerItem[]; start: number };

/** A chat's photos and videos, in the order of its messages. */
export function viewerItems(messages: readonly Message[], people: readonly RoomPerson[]): ViewerItem[] {
  return messages.flatMap((message) => {
    const { id, kind, mediaPath, thumbPath, createdAt, deletedAt } = message;
    if (deletedAt || !mediaPath || (kind !== 'photo' && kind !== 'video')) return [];
    const sender = senderOf(message, people);
    const who = calledHere(sender);
    return [{ id, kind, path: mediaPath, thumbPath, who, createdAt }];
  });
}

export const startIndex = (items: readonly ViewerItem[], messageId: string): number =>
  Math.max(
    0,
    items.findIndex(({ id }) => id === messageId),
  );

const slot = createOwnedStore<ViewerHandoff | null>(() => null);

/** Says what the viewer shows when it opens next. */
export const handToViewer = (roomId: string, items: ViewerItem[], start: number): void =>
  slot.set({ roomId, items, start });

/** What was handed over last; null after a restart, and for anybody else who has signed in since. */
export const takeFromThread = (): ViewerHandoff | null => slot.get();
