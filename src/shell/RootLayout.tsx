import { DarkTheme, DefaultTheme, ThemeProvider as NavigationTheme } from 'expo-router';
import { useEffect } from 'react';
import { useTheme } from '@/design/theme/ThemeContext';
import { ThemeProvider } from '@/design/theme/ThemeProvider';
import { loadFaces } from '@/design/type/loadFaces';
import { InputRoot } from '@/platform/inputRoot';
import { useUnkeptBack } from '@/ui/back';
import { ScreenStack } from './ScreenStack';

/** Nests what the whole app needs around its screens. */
export function RootLayout() {
  useEffect(() => void loadFaces(), []);
  useUnkeptBack();
  return (
    <InputRoot>
      <ThemeProvider>
        <Screens />
      </ThemeProvider>
    </InputRoot>
  );
}

function Screens() {
  const { theme, c } = useTheme();
  const { colors, ...rest } = theme === 'dark' ? DarkTheme : DefaultTheme;
  return (
    <NavigationTheme value={{ ...rest, colors: { ...colors, background: c['bg.page'] } }}>
      <ScreenStack />
    </NavigationTheme>
  );
}
