import type { WatchItem } from '../watch';

/** What a room watches. Times are in milliseconds, the position is in seconds. */
export type WatchSession = {
  roomId: string;
  item: WatchItem;
  position: number;
  paused: boolean;
  updatedBy: string | null;
  updatedAt: number;
};

/** Something that a member has watched in a room. */
export type WatchHistoryEntry = {
  userId: string;
  item: WatchItem;
  together: boolean;
  updatedAt: number;
  thumbnail: string | null;
  /** When it was watched together. */
  togetherAt: number | null;
};

// Nothing is watched until the app can.

export async function readSession(_roomId: string): Promise<WatchSession | null> {
  return null;
}

export async function readHistory(_roomId: string): Promise<WatchHistoryEntry[]> {
  return [];
}
