import { type ReactNode, useEffect, useState } from 'react';
import { useAuth } from '@/account/AuthContext';
import { useStore } from '@/store';
import { useRoomStores } from './RoomsContext';
import { UnreadContext } from './UnreadContext';
import { createUnread } from './unread/unreadStore';

/** What is unread in the signed-in user's rooms. */
export function UnreadProvider({ children }: { children: ReactNode }) {
  const { status, session } = useAuth();
  const owner = status === 'ready' ? session?.user.id : undefined;
  const { allRooms, loaded } = useRoomStores();
  const [rooms, areKnown] = [useStore(allRooms), useStore(loaded)];
  const roomIds = rooms.map(({ id }) => id).join('|');
  const [unread] = useState(createUnread);
  useEffect(() => (owner ? unread.start(owner) : undefined), [unread, owner]);
  // Once they are others than they were. To learn which they are is no news.
  useEffect(() => (areKnown ? () => unread.refresh() : undefined), [unread, areKnown, roomIds]);
  return <UnreadContext value={unread}>{children}</UnreadContext>;
}
