import type { ReactNode } from 'react';
import { UnreadContext, type UnreadContextValue } from './UnreadContext';

const NOTHING_UNREAD: UnreadContextValue = {
  counts: new Map(),
  badges: () => ({ chats: 0, groups: 0, couples: 0 }),
  markRead: () => {},
  refresh: () => {},
};

/** What is unread in the rooms: nothing, until the app has rooms to show. */
export function UnreadProvider({ children }: { children: ReactNode }) {
  return <UnreadContext value={NOTHING_UNREAD}>{children}</UnreadContext>;
}
