import { ExpoRoot, Stack, usePathname } from 'expo-router';
import type { ReactElement } from 'react';
import { Text } from 'react-native';
import { createRoot } from 'react-dom/client';

/**
 * Draws something in a page as a screen of the app stands there: with navigation, safe area and the whole height.
 * Wherever it leads, the page says the address, as "At /people". Answers the release.
 */
export function show(what: ReactElement): () => void {
  const frame = document.body.appendChild(document.createElement('div'));
  frame.style.cssText = 'position: fixed; inset: 0; display: flex';
  const root = createRoot(frame);
  root.render(<Stage what={what} />);
  return () => {
    root.unmount();
    frame.remove();
  };
}

export function Stage({ what }: { what: ReactElement }) {
  const screens: Record<string, () => ReactElement> = {
    './_layout.tsx': () => <Stack screenOptions={{ headerShown: false, animation: 'none' }} />,
    './index.tsx': () => what,
    './[...elsewhere].tsx': Elsewhere,
  };
  const context = Object.assign((file: string) => ({ default: screens[file] }), {
    keys: () => Object.keys(screens),
    resolve: (file: string) => file,
    id: 'stage',
  });
  return <ExpoRoot context={context} location="/" />;
}

function Elsewhere() {
  return <Text>At {usePathname()}</Text>;
}
