import { type ReactNode, useContext, useEffect, useState } from 'react';
import { useColorScheme } from 'react-native';
import { reported } from '@/backend/client/report';
import { paletteFor } from '@/design/tokens/palette';
import { appWindow } from '@/platform/screen/appWindow';
import { useStore } from '@/store';
import { holdAppearance } from './heldAppearance';
import { ThemeContext } from './ThemeContext';

type Props = {
  /** Whatever the user chose. The app's window then stays as it is. */
  force?: 'light' | 'dark';
  children: ReactNode;
};

/** Draws everything inside in the appearance that the user chose, or in the phone's own theme. */
export function ThemeProvider({ force, children }: Props) {
  const around = useContext(ThemeContext);
  const [{ held, setters, start }] = useState(() => holdAppearance(around ?? undefined));
  useEffect(start, [start]);
  const { appearance, hydrated } = useStore(held);
  const system = useColorScheme() === 'dark' ? 'dark' : 'light';
  const theme = force ?? appearance.pref ?? system;
  const c = paletteFor(theme, appearance.accent, appearance.couplesAccent);
  const ground = force ? null : c['bg.page'];
  useEffect(() => {
    if (ground) appWindow.dress(theme, ground).catch(reported('appearance.window'));
  }, [ground]);
  return <ThemeContext value={{ ...appearance, ...setters, hydrated, theme, c }}>{children}</ThemeContext>;
}
