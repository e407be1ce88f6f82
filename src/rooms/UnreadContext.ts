import { createContext, useContext } from 'react';
import { type Store, useStore } from '@/store';
import { useRoomStores } from './RoomsContext';
import { badgeCounts, type Badges, circlesBadge } from './unread/badges';
import type { Counts } from './unread/unreadState';

type UnreadActions = {
  markRead(roomId: string, messageId: string): void;
  refresh(): void;
};

/** What is unread in the user's rooms, and what can be done with it. */
export type Unread = UnreadActions & {
  /** By room, in the backend's order. */
  readonly counts: Store<Counts>;
  /** The backend has yet to say how much is unread now. */
  readonly isAsking: Store<boolean>;
};

type UnreadContextValue = UnreadActions & {
  counts: Counts;
  /** How much is unread on each badge, the open room left out. */
  badges(openRoomId?: string | null): Badges;
};

export const UnreadContext = createContext<Unread | null>(null);

/** For a component that only acts, or needs the counts alone. */
export function useUnreadStores(): Unread {
  const unread = useContext(UnreadContext);
  if (!unread) throw new Error('useUnread outside UnreadProvider');
  return unread;
}

function useUnread(): UnreadContextValue {
  const unread = useUnreadStores();
  const counts = useStore(unread.counts);
  const rooms = useStore(useRoomStores().allRooms);
  const kindOf = (roomId: string) => rooms.find(({ id }) => id === roomId)?.kind;
  return { ...unread, counts, badges: (openRoomId) => badgeCounts(counts, kindOf, openRoomId) };
}

/** How much is unread on each badge, the open room left out. */
export const useBadges = (openRoomId?: string | null): Badges => useUnread().badges(openRoomId);

/** How many direct rooms and circles have something unread. */
export const useCirclesUnread = (openRoomId?: string | null): number => circlesBadge(useBadges(openRoomId));

/** How many messages are unread in couple rooms. */
export const useCoupleUnread = (openRoomId?: string | null): number => useBadges(openRoomId).couples;
