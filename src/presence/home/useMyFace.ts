import { useMyLetter } from '@/account/useMyLetter';
import type { LedgerEntry } from '@/rooms/ledger/ledgerEntry';
import { useMyPhoto } from './kit/useMyPhoto';

/** The user's name, of which the first letter shows, or their photo. */
export type Me = { letter: string; uri: string | null };

/** The user as the room that shows knows them. */
export function useMyFace(mine: LedgerEntry | undefined): Me {
  const letter = useMyLetter();
  return { letter: mine?.displayName ?? letter, uri: useMyPhoto() };
}
