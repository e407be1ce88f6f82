import type { LightContextValue } from './LightContext';

/** What screens know of somebody who shares, or has paused until that time. */
export const lightUntil = (darkUntil: Date | null): LightContextValue => ({
  real: true,
  now: () => new Date(),
  darkUntil,
  isDark: () => darkUntil !== null && darkUntil > new Date(),
  lettingSignalsThrough: false,
  setFeeling: async () => {},
  goDark: async () => {},
  relight: async () => {},
});
