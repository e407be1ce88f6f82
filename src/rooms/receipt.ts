import type { Cursor } from '@/backend/models/cursor';

/** How far one member has received and read a room. */
export type RoomReceipt = {
  userId: string;
  /** Since when they are in the room; null from a backend that doesn't tell. */
  joinedAt: string | null;
  delivered: Cursor | null;
  read: Cursor | null;
  /** The ids of the user's own messages that will never reach them, for the two were apart when these were written. */
  withheld: readonly string[];
};
