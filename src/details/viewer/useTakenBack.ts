import { useEffect, useState } from 'react';
import { reported } from '@/backend/client/report';
import { listDeletedSince, onMessage } from '@/backend/data/messages';
import type { ToldMessage } from '@/backend/models/message';

const NONE: ReadonlySet<string> = new Set();

/** Which of a room's messages have been taken back, of those that were sent at the time `since` or later. */
export function useTakenBack(roomId: string | undefined, since: string | undefined): ReadonlySet<string> {
  const [gone, setGone] = useState(NONE);
  useEffect(() => {
    if (!roomId || !since) return;
    function note(messages: readonly ToldMessage[]) {
      const ids = messages.flatMap(({ id, deletedAt }) => (deletedAt ? [id] : []));
      if (ids.length > 0) setGone((known) => new Set([...known, ...ids]));
    }
    const readAll = () => void listDeletedSince(roomId, since).then(note, reported('viewer.takenBack'));
    return onMessage(roomId, (message) => note([message]), readAll, readAll);
  }, [roomId, since]);
  return gone;
}
