import { useEffect, useState } from 'react';
import { useAuth } from '@/account/AuthContext';
import { createSharedRead } from '@/backend/client/sharedRead';
import { createOwnedStore } from '@/backend/data/owner';
import { useStore } from '@/store';
import { isRealRoom } from '../realRoom';
import { onBeaconChange } from '../sharing';
import { keptLedger } from './keptLedger';
import { createLedger, type Ledger, type LedgerCalls } from './ledger';
import { type LedgerRead, readEntries } from './ledgerData';
import type { LedgerEntry } from './ledgerEntry';
import { createPace } from './pace';

/** Whoever shows a room has a ledger of their own. What the backend tells of it is read once for all of them. */
const readers = createOwnedStore(() => new Map<string, () => Promise<LedgerRead>>());

function read(roomId: string): Promise<LedgerRead> {
  const held = readers.get();
  const reader = held.get(roomId) ?? createSharedRead(() => readEntries(roomId));
  held.set(roomId, reader);
  return reader();
}

/** Phones tell of every step of a battery or a walk. */
const WORDS_MS = 2_000;
const paces = createOwnedStore(() => new Map<string, ReturnType<typeof createPace>>());

/** Runs the work when the room's presence has changed, until the returned function is called. */
function onWord(roomId: string, me: string, work: () => void): () => void {
  const held = paces.get();
  const pace = held.get(roomId) ?? createPace(WORDS_MS);
  held.set(roomId, pace);
  let takeBack = () => {};
  const close = onBeaconChange(roomId, me, () => void (takeBack = pace(work)));
  return () => {
    close();
    takeBack();
  };
}

const calls: LedgerCalls = { read, keptOf: keptLedger };

/** What a room's members share, kept fresh while the screen shows it. Nothing for an id that the backend didn't give. */
export function useLedger(roomId: string | null | undefined): Ledger & { refresh(): Promise<void> } {
  const [ledger, setLedger] = useState(() => createLedger(roomId, calls));
  if (ledger.roomId !== roomId) setLedger(createLedger(roomId, calls));
  const me = useAuth().session?.user.id;
  useEffect(() => ledger.start(), [ledger]);
  useEffect(() => {
    if (me && isRealRoom(roomId)) return onWord(roomId, me, () => void ledger.refresh());
  }, [ledger, me]);
  return { ...useStore(ledger.state), refresh: ledger.refresh };
}

/** The members alone, for whoever needn't know how fresh that is. */
export const useRealEntries = (roomId: string | null | undefined): LedgerEntry[] => useLedger(roomId).entries;
