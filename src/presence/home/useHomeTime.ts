import { useEffect } from 'react';
import type { LedgerEntry } from '@/rooms/ledger/ledgerEntry';
import { useLightTime } from '../beacon/useLightTime';
import { useLight } from '../LightContext';
import { isDarkAt, nextChange } from '@/rooms/ledger/presence';

type Shown = { entries: LedgerEntry[]; readAt: number | null; refresh(): Promise<void> };

/** The time to draw a ledger for. The view draws itself anew as soon as any of it reads differently. */
export function useHomeTime({ entries, readAt, refresh }: Shown): number {
  'use no memo'; // or the moment of the next change would be the first one for ever
  const { now, darkUntil } = useLight();
  const time = useLightTime(nextChange(entries, now().getTime(), [darkUntil?.toISOString()]));
  // While somebody pauses, the backend tells nothing of them. What they share again has to be read.
  const isRead = readAt !== null; // what the phone has kept is being read anew anyway
  const isBack = isRead && entries.some(({ darkUntil: until }) => until !== null && !isDarkAt(until, time));
  useEffect(() => {
    if (isBack) void refresh();
  }, [isBack]);
  return time;
}
