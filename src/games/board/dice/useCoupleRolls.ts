/*
 * Keeps a room's latest rolls in state. The first read, live inserts, reads after a gap and the
 * caller's own read all pass through withRolls, which merges by id and decides what has landed.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { report } from '@/backend/client/report';
import { serverNow } from '@/backend/client/serverClock';
import { syncServerClock } from '@/backend/client/syncServerClock';
import { type CoupleRoll, NO_ROLLS, withRolls } from './rolls';
import { onRoll, recentRolls } from './rollsData';

/** None when they can't be read. */
const latestOf = (roomId: string): Promise<CoupleRoll[]> =>
  recentRolls(roomId).catch((error: unknown) => {
    report(error, 'couples.dice.read');
    return [];
  });

/** A couple's latest rolls, as both see them. */
export function useCoupleRolls(roomId: string) {
  const [rolls, setRolls] = useState(NO_ROLLS);
  const take = (more: readonly CoupleRoll[], isFirst = false) =>
    setRolls((now) => withRolls(now, more, serverNow(), isFirst));
  // Lets the effect below depend on the room alone.
  const hear = useEffectEvent(take);

  useEffect(() => {
    void syncServerClock();
    void latestOf(roomId).then((latest) => hear(latest, true));
    return onRoll(
      roomId,
      (roll) => hear([roll]),
      () => void latestOf(roomId).then((latest) => hear(latest)),
    );
  }, [roomId]);

  return {
    ...rolls,
    // A failed read gives an empty list, which leaves the known rolls as they are.
    read: async () => take(await latestOf(roomId)),
    land: (id: string) => setRolls((now) => ({ ...now, landed: id })),
  };
}
