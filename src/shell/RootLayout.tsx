import { DarkTheme, DefaultTheme, ThemeProvider } from 'expo-router';
import { useColorScheme } from 'react-native';
import { ScreenStack } from './ScreenStack';

/** Nests what the whole app needs around its screens. */
export function RootLayout() {
  const theme = useColorScheme() === 'dark' ? DarkTheme : DefaultTheme;
  return (
    <ThemeProvider value={theme}>
      <ScreenStack />
    </ThemeProvider>
  );
}
