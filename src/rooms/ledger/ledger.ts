import { humanError } from '@/backend/client/humanError';
import { report } from '@/backend/client/report';
import { isInFront } from '@/platform/background/foreground';
import { createStore } from '@/store';
import { isRealRoom } from '../realRoom';
import { whileInFront } from '../whileInFront';
import type { KeptLedger } from './keptLedger';
import type { LedgerRead } from './ledgerData';
import type { LedgerEntry } from './ledgerEntry';
import { onLedgerStale } from './staleLedgers';

const REFRESH_MS = 60_000;
/** After a failure. A line that was gone for a moment has no return to tell of. */
const AGAIN_MS = 5_000;

export type Ledger = {
  entries: LedgerEntry[];
  /** The first answer is awaited. Until it comes, the entries are those that the phone has kept. */
  loading: boolean;
  /** A sentence, when the last read failed. The entries are those of the last good one. */
  error: string | null;
  /** When the last good read came, by the phone's clock, and for which room. */
  readAt: number | null;
  readFor: string | null;
};

export type LedgerCalls = {
  read(roomId: string): Promise<LedgerRead>;
  /** What the phone keeps of the room for whoever is signed in by then. */
  keptOf(roomId: string): KeptLedger;
};

/**
 * What the members of one room show each other, kept fresh while a screen shows it. Until the backend has answered that
 * is what the phone has kept.
 */
export function createLedger(roomId: string | null | undefined, { read, keptOf }: LedgerCalls) {
  const isReal = isRealRoom(roomId);
  const state = createStore<Ledger>({ entries: [], loading: isReal, error: null, readAt: null, readFor: null });
  let latest = 0;
  let isShown = false;
  let again: ReturnType<typeof setTimeout> | undefined;
  let keptShown = Promise.resolve();

  async function showKept(id: string) {
    const entries = await keptOf(id).read();
    const held = state.get();
    if (held.readAt === null && entries.length > 0) state.set({ ...held, entries });
  }

  async function refresh(): Promise<void> {
    if (!isReal) return;
    const mine = ++latest;
    clearTimeout(again);
    const kept = keptOf(roomId);
    try {
      const { entries, withPhotos } = await read(roomId);
      if (mine !== latest) return; // a slow answer must not undo a newer one
      state.set({ entries, loading: false, error: null, readAt: Date.now(), readFor: roomId });
      kept.keep(entries);
      void withPhotos.then((all) => all && mine === latest && state.set({ ...state.get(), entries: all }));
    } catch (error) {
      report(error, 'rooms.entries');
      await keptShown; // without a network a read fails before the phone has looked
      if (mine !== latest) return;
      const sentence = humanError(error, "We couldn't load this circle. Try again.");
      state.set({ ...state.get(), loading: false, error: sentence });
      if (isShown) again = setTimeout(() => void (isInFront() && refresh()), AGAIN_MS);
    }
  }

  return {
    roomId,
    state,
    refresh,
    start(): () => void {
      if (!isReal) return () => {};
      isShown = true;
      keptShown = showKept(roomId);
      void refresh();
      const releases = [whileInFront(REFRESH_MS, () => void refresh()), onLedgerStale(() => void refresh())];
      return () => {
        isShown = false;
        clearTimeout(again);
        releases.forEach((release) => release());
      };
    },
  };
}
