/*
 * Starts the sending of leftover messages once the user is ready and their rooms are loaded, and
 * stops it when either changes or this unmounts.
 */
import { useEffect } from 'react';
import { useAuth } from '@/account/AuthContext';
import { reported } from '@/backend/client/report';
import { useStore } from '@/store';
import { useRoomStores } from './RoomsContext';

/** Sends what the signed-in user has left unsent, also while no chat is open. */
export function MessagingSync() {
  const { status, session } = useAuth();
  const { allRooms, loaded } = useRoomStores();
  const userId = status === 'ready' ? session?.user.id : undefined;
  const isReady = useStore(loaded) && userId !== undefined;

  useEffect(() => {
    if (!isReady) return;
    // The import may finish after the cleanup has run; without this flag, sending would then start
    // with nothing left to stop it.
    let isOver = false;
    let release = () => {};
    import('./thread/sendLeft')
      .then(({ sendLeft }) => {
        if (!isOver) release = sendLeft(allRooms);
      })
      .catch(reported('messaging.start'));
    return () => {
      isOver = true;
      release();
    };
  }, [isReady, userId, allRooms]);
  return null;
}
