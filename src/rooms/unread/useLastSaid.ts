/*
 * Gives the unread rows, with a notice in place of a last message that the user has hidden. The
 * hidden ids come from a shared store; an effect reads those of rooms that the store lacks, and
 * noting them there renders the rows anew.
 */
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
    // Asks the store itself rather than `hidden`, so that the second check, after the reads, sees
    // what was noted meanwhile.
    const isUnknown = (roomId: string) => !hiddenByRoom.get().has(roomId);
    const unknown = [...counts.keys()].filter(isUnknown);
    if (unknown.length === 0) return;
    const read = unknown.map(async (roomId) => [roomId, await readHidden(roomId)] as const);
    const note = (lists: Awaited<(typeof read)[number]>[]) =>
      noteHidden(...lists.filter(([roomId]) => isUnknown(roomId))); // the chat itself may have told more by now
    // One read that rejects leaves all of them unnoted; the rooms are tried again when `counts`
    // next changes.
    Promise.all(read).then(note, reported('unread.hidden'));
  }, [counts]);
  return new Map([...counts].map(([roomId, row]) => [roomId, withoutHidden(row, hidden.get(roomId))]));
}

function withoutHidden(row: UnreadRow, hidden: readonly string[] | undefined): UnreadRow {
  if (!row.lastId || !hidden?.includes(row.lastId)) return row;
  return { ...row, lastKind: 'system', lastBody: 'Message deleted' };
}
