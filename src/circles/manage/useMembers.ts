import { useEffect, useState } from 'react';
import { onBackOnline } from '@/backend/client/online';
import { report } from '@/backend/client/report';
import { onFrontChange } from '@/platform/foreground';
import { roomMembers } from '@/rooms/members';
import type { RoomMember } from '@/rooms/room';
import { useRoomStores } from '@/rooms/RoomsContext';
import { useStore } from '@/store';
import { createReading } from './reading';

/** A room's members, and how the last change to them went. */
export type Members = {
  /** Null until they are known. */
  members: RoomMember[] | null;
  note: string | null;
  error: string | null;
  load(): Promise<void>;
  /**
   * Makes a change, then reads members and rooms anew. The change answers what to say of it, if anything. Answers whether
   * it was made; when not, `failure` is shown.
   */
  act(change: () => Promise<string | void>, failure: string): Promise<boolean>;
};

export function useMembers(roomId: string): Members {
  const { refresh } = useRoomStores();
  const [reading] = useState(() => createReading<RoomMember>(() => roomMembers(roomId), 'members.load'));
  const { list, failed } = useStore(reading.state);
  const [note, setNote] = useState<string | null>(null);
  const [error, setError] = useState<string | null>(null);
  useEffect(() => {
    const again = () => void reading.load();
    again();
    const releases = [onBackOnline(again), onFrontChange((inFront) => inFront && again())];
    return () => releases.forEach((release) => release());
  }, [reading]);

  async function act(change: () => Promise<string | void>, failure: string): Promise<boolean> {
    setNote(null);
    setError(null);
    let said: string | void;
    try {
      said = await change();
    } catch (reason) {
      report(reason, 'members.act');
      setError(failure);
      return false;
    }
    await Promise.all([reading.load(), refresh()]); // what they fail with is no failure of the change
    setNote(said ?? null);
    return true;
  }

  const readError = failed ? "We couldn't load the people in this circle. Try again." : null;
  return { members: list, note, error: error ?? readError, load: reading.load, act };
}
