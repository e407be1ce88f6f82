/*
 * Reads the user's block list through eachTimeOnline and keeps whether one person is on it. `set`
 * puts an answer in at once, until a later read replaces it.
 */
import { useEffect, useState } from 'react';
import { eachTimeOnline } from '@/backend/client/online';
import { reported } from '@/backend/client/report';
import { blockedUserIds } from '@/rooms/people/blocks';

/** Whether the user has blocked somebody; null until it is known. */
export function useBlocked(userId: string) {
  // `of` ties the answer to a person: after `userId` changes, the old answer no longer matches and
  // null is returned.
  const [blocked, setBlocked] = useState<{ of: string; isBlocked: boolean } | null>(null);
  useEffect(() => {
    let isCurrent = true;
    const take = (ids: string[]) => isCurrent && setBlocked({ of: userId, isBlocked: ids.includes(userId) });
    const release = eachTimeOnline(() => blockedUserIds().then(take, reported('contactInfo.blocks')));
    return () => {
      release();
      isCurrent = false;
    };
  }, [userId]);
  return {
    isBlocked: blocked?.of === userId ? blocked.isBlocked : null,
    set: (isBlocked: boolean) => setBlocked({ of: userId, isBlocked }),
  };
}
