import { type ReactNode, useState } from 'react';
import { UnreadContext } from './UnreadContext';
import { createUnread } from './unread/unreadStore';

/** What is unread in the signed-in user's rooms. */
export function UnreadProvider({ children }: { children: ReactNode }) {
  const [unread] = useState(createUnread);
  return <UnreadContext value={unread}>{children}</UnreadContext>;
}
