import { createContext, useContext } from 'react';
import type { Badge, UnreadRow } from '@/backend/models/unread';

export type UnreadContextValue = {
  /** By room, in the backend's order. */
  counts: ReadonlyMap<string, UnreadRow>;
  /** How much is unread on each badge, the open room left out. */
  badges(openRoomId?: string | null): Record<Badge, number>;
  markRead(roomId: string, messageId: string): void;
  refresh(): void;
};

export const UnreadContext = createContext<UnreadContextValue | null>(null);

export function useUnread(): UnreadContextValue {
  const unread = useContext(UnreadContext);
  if (!unread) throw new Error('useUnread outside UnreadProvider');
  return unread;
}

/** How many direct rooms and circles have something unread. */
export function useCirclesUnread(openRoomId?: string | null): number {
  const { chats, groups } = useUnread().badges(openRoomId);
  return chats + groups;
}

/** How many messages are unread in couple rooms. */
export const useCoupleUnread = (openRoomId?: string | null): number => useUnread().badges(openRoomId).couples;
