import { humanError } from '@/backend/client/humanError';
import { report } from '@/backend/client/report';
import { createStore } from '@/store';
import { isRealRoom } from '../realRoom';
import { whileInFront } from '../whileInFront';
import type { LedgerEntry } from './ledgerEntry';
import { onLedgerStale } from './staleLedgers';

const REFRESH_MS = 60_000;

export type Ledger = {
  entries: LedgerEntry[];
  loading: boolean;
  /** A sentence, when the last read failed. The entries are those of the last good one. */
  error: string | null;
  /** When the last good read came, by the phone's clock, and for which room. */
  readAt: number | null;
  readFor: string | null;
};

export type LedgerCalls = {
  read(roomId: string, shown: readonly LedgerEntry[]): Promise<LedgerEntry[]>;
  /** Keeps on the phone what was read. */
  keep(roomId: string, entries: readonly LedgerEntry[]): void;
  readKept(roomId: string): Promise<LedgerEntry[]>;
};

/**
 * What the members of one room show each other, kept fresh while a screen shows it. Until the backend can be reached that
 * is what the phone has kept.
 */
export function createLedger(roomId: string | null | undefined, { read, keep, readKept }: LedgerCalls) {
  const isReal = isRealRoom(roomId);
  const state = createStore<Ledger>({ entries: [], loading: isReal, error: null, readAt: null, readFor: null });
  let latest = 0;

  async function refresh(): Promise<void> {
    if (!isReal) return;
    const mine = ++latest;
    try {
      const entries = await read(roomId, state.get().entries);
      if (mine !== latest) return; // a slow answer must not undo a newer one
      state.set({ entries, loading: false, error: null, readAt: Date.now(), readFor: roomId });
      keep(roomId, entries);
    } catch (error) {
      report(error, 'rooms.entries');
      const { readAt, entries } = state.get();
      const last = readAt === null && entries.length === 0 ? await readKept(roomId) : entries;
      if (mine !== latest) return;
      const sentence = humanError(error, "We couldn't load this circle. Try again.");
      state.set({ ...state.get(), entries: last, loading: false, error: sentence });
    }
  }

  return {
    roomId,
    state,
    refresh,
    start(): () => void {
      if (!isReal) return () => {};
      void refresh();
      const releases = [whileInFront(REFRESH_MS, () => void refresh()), onLedgerStale(() => void refresh())];
      return () => releases.forEach((release) => release());
    },
  };
}
