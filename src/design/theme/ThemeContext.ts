import { createContext, useContext } from 'react';
import type { AccentKey } from '@/design/tokens/accents';
import type { Palette } from '@/design/tokens/palette';

/** How the app looks on this phone, as its user chose. */
export type Appearance = {
  /** None follows the phone. */
  pref: 'light' | 'dark' | null;
  accent: AccentKey;
  couplesAccent: AccentKey;
  headerPhoto: string | null;
  chatDoodles: boolean;
};

export type ThemeContextValue = Appearance & {
  /** The stored choices have been read, or could not be. */
  hydrated: boolean;
  theme: 'light' | 'dark';
  c: Palette;
  setPref(pref: Appearance['pref']): void;
  setAccent(accent: AccentKey): void;
  setCouplesAccent(accent: AccentKey): void;
  setHeaderPhoto(uri: string | null): void;
  setChatDoodles(on: boolean): void;
};

export const ThemeContext = createContext<ThemeContextValue | null>(null);

export function useTheme(): ThemeContextValue {
  const theme = useContext(ThemeContext);
  if (!theme) throw new Error('useTheme outside ThemeProvider');
  return theme;
}
