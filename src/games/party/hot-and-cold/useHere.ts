import { useEffect, useState } from 'react';
import { reported } from '@/backend/client/report';
import type { HcHere } from './hcPlace';
import { askForLocation, hereNow } from './hotColdData';

/** Where the phone is, for as long as a setup is open. `where` names a failure in reports. */
export function useHere(roomId: string | null, myMemberId: string | null, where: string): HcHere | null {
  const [here, setHere] = useState<HcHere | null>(null);
  useEffect(() => {
    if (!roomId || !myMemberId) return;
    let isOver = false;
    async function look(room: string, memberId: string) {
      const found = (await askForLocation()) ? await hereNow(room, memberId) : null;
      if (!isOver) setHere(found);
    }
    look(roomId, myMemberId).catch(reported(where));
    return () => {
      isOver = true;
    };
  }, [roomId, myMemberId, where]);
  return here;
}
