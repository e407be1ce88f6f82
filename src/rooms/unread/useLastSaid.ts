import { useEffect } from 'react';
import { reported } from '@/backend/client/report';
import type { UnreadRow } from '@/backend/models/unread';
import { useStore } from '@/store';
import { hiddenByRoom, noteHidden, readHidden } from '../hiddenMessages';
import { useUnreadStores } from '../UnreadContext';
import type { Counts } from './unreadState';

/** What was said last in each room, without the words that the user has deleted for themselves. */
export function useLastSaid(): Counts {
  const counts = useStore(useUnreadStores().counts);
  const hidden = useStore(hiddenByRoom);
  useEffect(() => {
    const unknown = [...counts.keys()].filter((roomId) => !hiddenByRoom.get().has(roomId));
    if (unknown.length === 0) return;
    const read = unknown.map(async (roomId) => [roomId, await readHidden(roomId)] as const);
    Promise.all(read).then((lists) => noteHidden(...lists), reported('unread.hidden'));
  }, [counts]);
  return new Map([...counts].map(([roomId, row]) => [roomId, withoutHidden(row, hidden.get(roomId))]));
}

function withoutHidden(row: UnreadRow, hidden: readonly string[] | undefined): UnreadRow {
  if (!row.lastId || !hidden?.includes(row.lastId)) return row;
  return { ...row, lastKind: 'system', lastBody: 'Message deleted' };
}
