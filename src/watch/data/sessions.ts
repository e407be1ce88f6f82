import type { WatchItem } from '../watch';

/** What a room watches. Times are in milliseconds, the position is in seconds. */
export type WatchSession = {
  roomId: string;
  item: WatchItem;
  position: number;
  duration: number | null;
  paused: boolean;
  updatedBy: string | null;
  updatedAt: number;
};

/** How far a member got in something that they watched in a room. Seconds, and times in milliseconds. */
export type WatchHistoryEntry = {
  id: string;
  userId: string;
  item: WatchItem;
  position: number;
  duration: number | null;
  /** Whether it was so the last time. */
  together: boolean;
  finished: boolean;
  updatedAt: number;
  thumbnail: string | null;
  sourceName: string | null;
  /** When they last watched it on their own, and with others. */
  aloneAt: number | null;
  togetherAt: number | null;
};

// Nothing is watched until the app can.

export async function readSession(_roomId: string): Promise<WatchSession | null> {
  return null;
}

export async function readHistory(_roomId: string): Promise<WatchHistoryEntry[]> {
  return [];
}
