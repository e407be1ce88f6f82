import { createContext, useContext } from 'react';
import type { ActivityKey, GlowKey } from '@/rooms/ledger/presence';

export type LightContextValue = {
  /** Somebody is signed in and ready. */
  real: boolean;
  /** The phone's time, corrected by what the backend last said. */
  now(): Date;
  darkUntil: Date | null;
  isDark(): boolean;
  /** While dark, check-ins from the user's people still come through. */
  lettingSignalsThrough: boolean;
  setFeeling(glow: GlowKey | null, activity: ActivityKey | null, expiresAt: Date): Promise<void>;
  goDark(until: Date, letCheckInsThrough: boolean): Promise<void>;
  relight(): Promise<void>;
};

export const LightContext = createContext<LightContextValue | null>(null);

export function useLight(): LightContextValue {
  const light = useContext(LightContext);
  if (!light) throw new Error('useLight outside LightProvider');
  return light;
}
