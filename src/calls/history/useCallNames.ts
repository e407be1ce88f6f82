/*
 * Looks up names for the people in a list of calls. Connections answer first, and for anybody
 * still nameless the members of the room they called in are read and remembered, which renders the
 * names anew.
 */
import { useEffect, useRef, useState } from 'react';
import { eachTimeOnline } from '@/backend/client/online';
import { report } from '@/backend/client/report';
import { roomMembers } from '@/rooms/members';
import { useRooms } from '@/rooms/RoomsContext';
import type { CallEntry } from '../callEntries';

/** Answers people's names: those of connections, and of the rooms in which they called, each read once. */
export function useCallNames(me: string | null, rows: readonly CallEntry[] | null) {
  const { connections } = useRooms();
  const [learned, learn] = useState<ReadonlyMap<string, string>>(new Map());
  // Rooms stay marked even if their members didn't include the person sought, which keeps them
  // from being read over and over.
  const asked = useRef(new Set<string>());

  const nameOf = (userId: string): string | null =>
    userId === me ? null : (connections.find((one) => one.userId === userId)?.name ?? learned.get(userId) ?? null);
  const isStrange = (userId: string | null) => userId !== null && userId !== me && nameOf(userId) === null;
  const unknown = (rows ?? []).filter(({ log }) => [log.caller, ...log.people].some(isStrange));
  // A string, so the effect runs again only when the set of rooms or their order changes.
  const wanted = [...new Set(unknown.map(({ roomId }) => roomId))].join();

  useEffect(() => {
    async function ask(roomId: string) {
      if (asked.current.has(roomId)) return;
      asked.current.add(roomId);
      try {
        const members = await roomMembers(roomId);
        // Builds on the latest map, since several rooms can answer in any order.
        learn((known) => new Map([...known, ...members.map(({ userId, name }) => [userId, name] as const)]));
      } catch (error) {
        // Unmarked after a failure, so that the next time online tries it again.
        asked.current.delete(roomId);
        report(error, 'calls.names');
      }
    }
    return eachTimeOnline(() => wanted.split(',').filter(Boolean).forEach(ask));
  }, [wanted]);

  return nameOf;
}
