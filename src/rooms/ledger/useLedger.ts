import { useEffect, useState } from 'react';
import { useAuth } from '@/account/AuthContext';
import { useStore } from '@/store';
import { isRealRoom } from '../realRoom';
import { onBeaconChange } from '../sharing';
import { createLedger, type Ledger } from './ledger';
import { readEntries } from './ledgerData';
import type { LedgerEntry } from './ledgerEntry';

/** What a room's members share, kept fresh while the screen shows it. Nothing for an id that the backend didn't give. */
export function useLedger(roomId: string | null | undefined): Ledger & { refresh(): Promise<void> } {
  const [ledger, setLedger] = useState(() => createLedger(roomId, readEntries));
  if (ledger.roomId !== roomId) setLedger(createLedger(roomId, readEntries));
  const me = useAuth().session?.user.id;
  useEffect(() => ledger.start(), [ledger]);
  useEffect(() => {
    if (me && isRealRoom(roomId)) return onBeaconChange(roomId, me, () => void ledger.refresh());
  }, [ledger, me]);
  return { ...useStore(ledger.state), refresh: ledger.refresh };
}

export const useRealEntries = (roomId: string | null | undefined): LedgerEntry[] => useLedger(roomId).entries;
