import { useEffect, useState } from 'react';
import { onBackOnline } from '@/backend/client/online';
import { report } from '@/backend/client/report';
import { onFrontChange } from '@/platform/background/foreground';
import { roomMembers } from '@/rooms/members';
import type { RoomMember } from '@/rooms/room';
import { useRoomStores } from '@/rooms/RoomsContext';
import { useStore } from '@/store';
import { createFreshList } from '../freshList';

/** A room's members, and how the last change to them went. */
export type Members = {
  /** Null until they are known. */
  members: RoomMember[] | null;
  /** The last read of them failed. */
  failed: boolean;
  outcome: { words: string; isError: boolean } | null;
  load(): Promise<void>;
  /**
   * Makes a change, then reads members and rooms anew. The change answers what to say of it, if anything. Answers whether
   * it was made; when not, `failure` is shown.
   */
  act(change: () => Promise<string | null | void>, failure: string): Promise<boolean>;
};

export function useMembers(roomId: string): Members {
  const { refresh } = useRoomStores();
  const [fresh] = useState(() => createFreshList<RoomMember>(() => roomMembers(roomId), 'members.load'));
  const { list, failed } = useStore(fresh.state);
  const [outcome, setOutcome] = useState<Members['outcome']>(null);
  useEffect(() => {
    const again = () => void fresh.load();
    again();
    const releases = [onBackOnline(again), onFrontChange((inFront) => inFront && again())];
    return () => releases.forEach((release) => release());
  }, [fresh]);

  async function act(change: () => Promise<string | null | void>, failure: string): Promise<boolean> {
    setOutcome(null);
    let said: string | null | void;
    try {
      said = await change();
    } catch (reason) {
      report(reason, 'members.act');
      setOutcome({ words: failure, isError: true });
      return false;
    }
    await Promise.all([fresh.load(), refresh()]); // what they fail with is no failure of the change
    if (said) setOutcome({ words: said, isError: false });
    return true;
  }

  return { members: list, failed, outcome, load: fresh.load, act };
}
