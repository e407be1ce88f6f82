/// <reference types="vite/client" />
import { ExpoRoot } from 'expo-router';
import { createRoot } from 'react-dom/client';
import { leadsTo } from '@/account/wayOut.web';
import { loadNear, loadsBy } from '@/platform/screen/nearScreens.web';
import { nearHome } from '@/presence/home/nearHome';
import * as frame from '@/screens/_layout';
import { UnloadedScreen } from '@/ui/unloadedScreen';

// Nothing starts a page's tasks without the page, so it does not load them either.

/** Every other route is a script of its own, which loads when the route opens. */
const routes = import.meta.glob(['../screens/**/*.tsx', '!../screens/_layout.tsx']);
const TABS = './(shell)/_layout.tsx';
const DOOR = './welcome.tsx';
/** What is one press away. */
const near: Record<string, string[]> = {
  [TABS]: [
    ...nearHome, // unless home asked for them before
    '(shell)/signals',
    '(shell)/us',
    '(shell)/you',
    'call/[view]',
    'spark/new',
    'viewer',
    'couples/_layout',
  ],
  [DOOR]: ['sign-up', 'email'],
};
/** The screen in front draws first, but nobody waits for a busy one. */
const LATER_MS = 3_000;
/** The router draws without a pause what is here already. */
const loaded: Record<string, unknown> = { './_layout.tsx': frame };
const names = ['./_layout.tsx', ...Object.keys(routes).map((file) => file.replace('../screens/', './'))];

async function load(file: string) {
  try {
    loaded[file] = await routes[`../screens/${file.slice(2)}`]?.();
  } catch (cause) {
    throw new UnloadedScreen(`${file} could not be loaded`, { cause });
  }
  loadAround(file);
  return loaded[file];
}

/** Has the next screens here by the time somebody presses for them, also for whoever loses their network. */
function loadAround(file: string) {
  const next = near[file];
  if (next) setTimeout(loadNear, LATER_MS, ...next);
}
loadsBy((screen) => void load(`./${screen}.tsx`).catch(() => {}));

/**
 * Loads a screen once somebody waits for it. The router asks every layout for its settings as it starts, the couple's too,
 * and goes on without them.
 */
// oxlint-disable-next-line unicorn/no-thenable -- to begin only when awaited is what it is for
const whenWanted = (file: string): PromiseLike<unknown> => ({ then: (...how) => load(file).then(...how) });

const context = Object.assign((file: string) => loaded[file] ?? whenWanted(file), {
  keys: () => names,
  resolve: (file: string) => file,
  id: 'screens',
});

/** The start screen only leads on, to the home of whoever is signed in or to the front door. */
function loadNext() {
  const isSignedIn = Object.keys(localStorage).some((key) => key.endsWith('-auth-token'));
  const next = isSignedIn ? [TABS, './(shell)/sky.tsx'] : [DOOR];
  for (const file of ['./index.tsx', ...next]) load(file).catch(() => {}); // the router asks again
}

if (location.pathname === '/') loadNext();
leadsTo(() => import('@/screens/welcome'));
const root = document.getElementById('root');
if (root) createRoot(root).render(<ExpoRoot context={context} />);
