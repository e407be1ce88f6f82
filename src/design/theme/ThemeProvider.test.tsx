/*
 * Checks in a browser how the chosen appearance wins over the system's, outlasts a remount and
 * reaches nested providers. The system theme is switched through the browser's debugging protocol,
 * choices are made by pressing buttons, and the results are read from text on the page and from
 * the document's styles. Stored choices and the emulated theme outlive a mount, so both are reset
 * after each test.
 */
import type {} from '@vitest/browser-playwright';
import { Button, Text } from 'react-native';
import { afterEach, expect, it } from 'vitest';
import { cdp, page } from 'vitest/browser';
import { palettes } from '@/design/tokens/palette';
import { show } from '@/testing/stage';
import { clearAppearance } from './clearAppearance';
import { useTheme } from './ThemeContext';
import { ThemeProvider } from './ThemeProvider';

const system = (value: 'light' | 'dark') =>
  cdp().send('Emulation.setEmulatedMedia', { features: [{ name: 'prefers-color-scheme', value }] });

let release = () => {};
afterEach(async () => {
  release();
  await clearAppearance();
  await system('light');
});

/**
 * Prints its theme and accent under its own name, so the outer and the forced provider can be told
 * apart on one page.
 */
function Choices({ name }: { name: string }) {
  const { theme, accent, setPref, setAccent } = useTheme();
  return (
    <>
      <Text>{`${name} is ${theme} in ${accent}`}</Text>
      <Button title={`Ocean in ${name}`} onPress={() => setAccent('ocean')} />
      <Button title={`Light in ${name}`} onPress={() => setPref('light')} />
    </>
  );
}

const App = () => (
  <>
    <Choices name="app" />
    <ThemeProvider force="dark">
      <Choices name="call" />
    </ThemeProvider>
  </>
);

const reads = (words: string) => expect.element(page.getByText(words)).toBeVisible();

it('follows the system until a theme is chosen, keeps the choice, and dresses the window in it', async () => {
  release = show(<App />);
  await reads('app is light in plum');
  await reads('call is dark in plum');
  await system('dark');
  await reads('app is dark in plum');
  // The window follows the app's theme; the forced provider inside leaves it alone.
  expect(document.documentElement.style.colorScheme).toBe('dark');
  // The system is dark by now, so a light app can only come from the choice.
  await page.getByText('Light in app').click();
  await page.getByText('Ocean in app').click();
  await reads('app is light in ocean');
  expect(document.documentElement.style.colorScheme).toBe('light');
  expect(document.body).toHaveStyle({ backgroundColor: palettes.light['bg.page'] });

  release();
  release = show(<App />);
  await reads('app is light in ocean');
  await reads('call is dark in ocean');
  // Clearing also reaches what is mounted: the theme falls back to the system's, still dark, and
  // the accent to plum.
  await clearAppearance();
  await reads('app is dark in plum');
  await reads('call is dark in plum');
});

it('opens a screen with a theme of its own in the user’s accent from the first picture on', async () => {
  // Gathers the accent of each render, so even one early render in the default plum would fail the
  // test.
  const seen = new Set<string>();
  function Call() {
    const { accent, hydrated } = useTheme();
    seen.add(accent);
    return <Text>{hydrated ? 'call is read' : ''}</Text>;
  }
  // Mounts the forced provider only once ocean is chosen, so its very first render is put to the
  // test.
  function Phone() {
    const { accent, setAccent } = useTheme();
    return accent === 'ocean' ? (
      <ThemeProvider force="dark">
        <Call />
      </ThemeProvider>
    ) : (
      <Button title="Ocean" onPress={() => setAccent('ocean')} />
    );
  }
  release = show(<Phone />);
  await page.getByText('Ocean').click();
  await reads('call is read');
  expect([...seen]).toEqual(['ocean']);
});
