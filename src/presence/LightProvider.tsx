import type { ReactNode } from 'react';
import { serverNow } from '@/backend/client/serverClock';
import { LightContext, type LightContextValue } from './LightContext';

const LIT: LightContextValue = {
  real: false,
  now: () => new Date(serverNow()),
  darkUntil: null,
  isDark: () => false,
  lettingSignalsThrough: false,
  setFeeling: async () => {},
  goDark: async () => {},
  relight: async () => {},
};

/** Whether the user has gone dark. Nobody can until the app shares presence. */
export function LightProvider({ children }: { children: ReactNode }) {
  return <LightContext value={LIT}>{children}</LightContext>;
}
