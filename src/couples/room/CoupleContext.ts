import { createContext, useContext } from 'react';
import type { AccentKey } from '@/design/tokens/accents';
import type { Room, RoomPerson } from '@/rooms/room';

/**
 * How far the user has come to a couple's room: there is none, it waits for a partner, or both are there. "loading" and
 * "error" while that isn't known.
 */
export type CouplePhase = 'loading' | 'error' | 'none' | 'waiting' | 'paired';

/** The couple's room as all its screens see it. */
type CoupleContextValue = {
  phase: CouplePhase;
  room: Room | null;
  /** The user's own id. */
  me: string | null;
  myName: string;
  /** The other one, as last read. */
  partner: RoomPerson | null;
  /** The colour that the two have chosen for their room. */
  accent: AccentKey | null;
  loading: boolean;
  /** Why the phase is "error". */
  error: Error | null;
  /** Reads again who is in the room. */
  reload(): void;
};

export const CoupleContext = createContext<CoupleContextValue | null>(null);

/** The couple's room, or null on screens that serve other rooms, too. */
export const useCoupleIfAny = (): CoupleContextValue | null => useContext(CoupleContext);

export function useCouple(): CoupleContextValue {
  const couple = useCoupleIfAny();
  if (!couple) throw new Error('useCouple outside CoupleProvider');
  return couple;
}
