import { useEffect, useState } from 'react';
import { useUnreadStores } from '@/rooms/UnreadContext';

/** A chat counts as read without the answer rather than stay unread. */
const LONGEST_WAIT_MS = 3_000;

/**
 * Whether it is known what was unread when the chat was opened. Whoever comes from a notification is there before the
 * backend has counted again, and "new messages" would be missing.
 */
export function useUnreadAnswer(): boolean {
  const { isAsking } = useUnreadStores();
  const [isKnown, setKnown] = useState(() => !isAsking.get());
  useEffect(() => {
    if (isKnown) return;
    const know = () => setKnown(true);
    const look = () => void (isAsking.get() || know());
    const timer = setTimeout(know, LONGEST_WAIT_MS);
    const release = isAsking.subscribe(look);
    look();
    return () => {
      clearTimeout(timer);
      release();
    };
  }, [isKnown, isAsking]);
  return isKnown;
}
