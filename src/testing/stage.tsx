import { ExpoRoot, Stack, usePathname } from 'expo-router';
import type { ComponentType, ReactElement } from 'react';
import { Text } from 'react-native';
import { createRoot } from 'react-dom/client';
import { useTheme } from '@/design/theme/ThemeContext';
import { ThemeProvider } from '@/design/theme/ThemeProvider';
import { loadFaces } from '@/design/type/loadFaces';
import '@/platform/browser/forcedColours.css';

/**
 * Draws something in a page as a screen of the app stands there: with navigation, safe area, theme and the whole height.
 * Wherever it leads, the page says the address, as "At /people". Answers the release.
 */
export function show(what: ReactElement): () => void {
  return showRoutes({
    './_layout.tsx': StageLayout,
    './index.tsx': () => what,
    './[...elsewhere].tsx': Elsewhere,
  });
}

/** Draws a whole route tree, given by its files, at its start screen. Answers the release. */
export function showRoutes(files: Record<string, ComponentType>): () => void {
  const context = Object.assign((file: string) => ({ default: files[file] }), {
    keys: () => Object.keys(files),
    resolve: (file: string) => file,
    id: 'stage',
  });
  const frame = document.body.appendChild(document.createElement('div'));
  frame.style.cssText = 'position: fixed; inset: 0; display: flex';
  void loadFaces();
  const root = createRoot(frame);
  void arrived.then(() => stages.has(close) && root.render(<ExpoRoot context={context} location="/" />));
  function close() {
    if (!stages.delete(close)) return;
    root.unmount();
    frame.remove();
  }
  stages.add(close);
  return close;
}

/** Every stage that nobody has released yet. */
const stages = new Set<() => void>();

/**
 * The page arrives late where a screen steps back to in the browser's history. The next stage waits for that, or it would
 * take it for the user's own step.
 */
let arrived = Promise.resolve();
const step = history.go.bind(history);
history.go = (delta) => {
  arrived = new Promise((resolve) => {
    addEventListener('popstate', () => resolve(), { once: true });
    setTimeout(resolve, 100); // there was nothing to go back to
  });
  step(delta);
};

export function closeStages() {
  for (const close of stages) close();
}

function StageLayout() {
  return (
    <ThemeProvider>
      <StageStack />
    </ThemeProvider>
  );
}

function StageStack() {
  const contentStyle = { backgroundColor: useTheme().c['bg.page'] };
  return <Stack screenOptions={{ headerShown: false, animation: 'none', contentStyle }} />;
}

function Elsewhere() {
  return <Text>At {usePathname()}</Text>;
}
