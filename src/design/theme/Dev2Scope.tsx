import { type ReactNode, createContext, useContext } from 'react';
import { type AccentKey, isAccent } from '@/design/tokens/accents';
import { type Dev2Palette, sharedPalette } from '@/design/tokens/dev2Palette';
import { useTheme } from './ThemeContext';

/** A couples room in this accent, or the dark palette whatever the theme. Outside every scope there is none. */
const ScopeContext = createContext<AccentKey | 'dark' | null>(null);

type Props = {
  /** "dark" when it isn't given. */
  variant?: 'room' | 'dark';
  /** The couple's accent, from wherever it came. When it is none, the one that the user chose for couples rooms. */
  shared?: unknown;
  children: ReactNode;
};

/** Decides which palette of the second design system everything inside is drawn in. */
export function Dev2Scope({ variant, shared, children }: Props) {
  const { couplesAccent } = useTheme();
  const room = isAccent(shared) ? shared : couplesAccent;
  return <ScopeContext value={variant === 'room' ? room : 'dark'}>{children}</ScopeContext>;
}

/** The palette to draw with. It is the same object for all components of one scope, theme and accent. */
export function useDev2(): Dev2Palette {
  const { theme, accent } = useTheme();
  const scope = useContext(ScopeContext);
  if (scope === null || scope === 'dark') return sharedPalette('app', scope ?? theme, accent);
  return sharedPalette('room', theme, scope);
}

/** The palette of a couples room outside its scope, in the couple's accent or else the one for couples rooms. */
export function useDev2Garnet(shared?: unknown): Dev2Palette {
  const { theme, couplesAccent } = useTheme();
  return sharedPalette('room', theme, isAccent(shared) ? shared : couplesAccent);
}

/** The accent that `useDev2` draws in. */
export function useDev2AccentKey(): AccentKey {
  const { accent } = useTheme();
  const scope = useContext(ScopeContext);
  return scope === null || scope === 'dark' ? accent : scope;
}
