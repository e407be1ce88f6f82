/// <reference types="vite/client" />
import { router, Slot, type Href } from 'expo-router';
import type { ComponentType } from 'react';
import { Button, Text } from 'react-native';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { AuthContext } from '@/account/AuthContext';
import { updates } from '@/platform/background/updates';
import { showRoutes } from '@/testing/stage';
import { useBack } from '@/ui/back';
import { ScreenStack } from './ScreenStack';
import { UnloadedScreen } from '@/ui/unloadedScreen';

/** Every address of the app, by who owns its screen. */
const addresses = {
  shell: '/ /send /code /constellation /event/[id] /join-conflict /lock /phone',
  account: `/welcome /email /sign-up /verify /set-password /register /intro/[step] /permissions/location
    /permissions/grants /devices /legal /delete-account`,
  tabs: '/sky /signals /us /you /shared',
  presence: '/battery /beacon /dark /flare /glow /home-layout /map',
  circles: `/c/[code] /constellations /invitations /invite /j/[code] /join /join-request/[id] /members/[id] /new/invite
    /new/name /people /person/[id] /scan`,
  conversation: '/thread/[id]',
  calls: '/call/[view]',
  moments: '/spark/new /spark/[id]',
  details: '/chat-info/[id] /chat-media/[id] /chat-search/[id] /export/[id] /starred /viewer',
  couples: `/couples /couples/info /couples/memory /couples/reveal /couples/secret /couples/secret-code
    /couples/settings /partner`,
  watch: '/watch/[id]',
  plans: '/calendar /event/new /couples/event/new /goal/[id] /goal/new /lists',
  games: `/games/[circle] /games/play/[id] /couples/game/[id] /couples/play/[id] /couples/hot-and-cold
    /couples/this-or-that /couples/trivia/[pack] /couples/trivia/new /couples/blockade /couples/dice`,
  settings: '/admin /dev2-kit /notifications /quiet-hours /you-profile',
};

/** The app's own files and stack, with a line of text in place of each screen, which is never loaded. */
function standIns(): Record<string, ComponentType> {
  // Without the eager option, glob gives a map from path to loader. The keys alone are used, so no
  // screen module is run.
  const files = Object.keys(import.meta.glob('../screens/**/*.tsx')).map((file) => file.replace('../screens/', './'));
  return Object.fromEntries(
    files.map((file) => {
      // The root layout is replaced by one with the real ScreenStack, and nested layouts by a bare
      // Slot that adds nothing around its screens.
      if (file === './_layout.tsx') return [file, Layout];
      if (file.endsWith('/_layout.tsx')) return [file, Slot];
      // Takes off the leading dot, group folders in brackets, a final index and the extension. A
      // file ./(group)/couples/index.tsx becomes /couples, and ./index.tsx becomes empty and
      // therefore /.
      const address = file.replace(/^\.|\/\(\w+\)|\/index(?=\.)|\.tsx$/g, '') || '/';
      return [file, address === '/starred' ? Faulty : () => <StandIn address={address} />];
    }),
  );
}

/** Somebody is signed in. */
const Layout = () => (
  <AuthContext value={{ status: 'ready' } as never}>
    <ScreenStack />
  </AuthContext>
);

function StandIn({ address }: { address: string }) {
  // Whether there is a way back, and where to, comes from the app's own hook, so the tests press
  // what a real screen would offer.
  const back = useBack();
  return (
    <>
      <Text>Screen {address}</Text>
      {back.show && <Button title="Back" onPress={back.go} />}
    </>
  );
}

/**
 * Read at every drawing of Faulty. A test sets it before it opens /starred and clears it again,
 * since all tests share this variable.
 */
let fault: Error | null = null;

function Faulty() {
  if (fault) throw fault;
  return <Text>Screen /starred</Text>;
}

/**
 * Without exact, the text for / would match every other screen too.
 */
const screen = (address: string) => page.getByText(`Screen ${address}`, { exact: true });
let release: () => void;
// The void keeps the release function from being returned: vitest would take a returned function
// as a cleanup of its own. One set of routes serves all tests, so each starts where the last one
// ended and first replaces the address.
beforeAll(() => void (release = showRoutes(standIns())));
afterAll(() => release());

it('opens the screen of every address', async () => {
  await expect.element(screen('/')).toBeVisible();
  // Some lists run over two or three lines, so they are split at any run of white space, not at
  // single spaces.
  for (const address of Object.values(addresses).flatMap((some) => some.split(/\s+/))) {
    // Puts a value in place of the parameter, so /thread/[id] is opened as /thread/some-id. One
    // replacement is enough, as no address in the table has two parameters. The text looked for
    // keeps the brackets, because it comes from the file's path.
    router.replace(address.replace(/\[\w+\]/, 'some-id') as Href);
    await expect.element(screen(address)).toBeVisible();
  }
});

it.each([
  ['/devices', '/sky'],
  ['/people', '/sky'],
  ['/glow', '/sky'],
  ['/calendar', '/shared'],
] as const)('leads from %s, opened alone, to %s', async (address, home) => {
  // Replacing instead of pushing adds no entry to go back to, so the button has to lead to a home
  // of its own.
  router.replace(address);
  await expect.element(screen(address)).toBeVisible();
  await page.getByRole('button', { name: 'Back' }).click();
  await expect.element(screen(home)).toBeVisible();
});

it('leads nobody out of the first steps', async () => {
  router.replace('/permissions/location');
  await expect.element(screen('/permissions/location')).toBeVisible();
  // elements() answers at once without waiting, so the screen has to be visible before this line
  // means anything.
  expect(page.getByRole('button', { name: 'Back' }).elements()).toEqual([]);
});

it.each(['/flare', '/glow', '/send', '/dark', '/person/[id]'])(
  '%s leaves the screen beneath drawn',
  async (address) => {
    router.replace('/people');
    await expect.element(screen('/people')).toBeVisible();
    router.push(address as Href);
    await expect.element(screen(address)).toBeVisible();
    // checkVisibility is about whether the element is rendered, not whether something lies over
    // it. A screen beneath a sheet therefore passes, and one hidden with display: none would not.
    expect(screen('/people').element().checkVisibility()).toBe(true);
    router.back();
    // Waiting until the screen has gone keeps it from being found in the next case.
    await expect.element(screen(address)).not.toBeInTheDocument();
  },
);

it('covers the screen beneath with any other', async () => {
  router.replace('/people');
  router.push('/thread/some-id');
  await expect.element(screen('/thread/[id]')).toBeVisible();
  await expect.element(screen('/people')).not.toBeVisible();
});

it('keeps the failure of a screen to that screen, which can be tried again', async () => {
  fault = new Error('this screen can not be drawn');
  router.replace('/map');
  router.push('/starred');
  await expect.element(page.getByText('Something went wrong on this screen.')).toBeVisible();
  // The map lies covered, so it is not asked to be visible, just to be still in the document.
  expect(screen('/map').element().isConnected).toBe(true);
  // Cleared before the press: trying again draws the same component, which would throw once more.
  fault = null;
  await page.getByRole('button', { name: 'Try again' }).click();
  await expect.element(screen('/starred')).toBeVisible();
});

it('loads the page again for a screen that could not be loaded, once there is a network', async () => {
  fault = new UnloadedScreen('Loading the script failed.');
  // The two answers are used up in order: the first check fails as if offline, the second
  // succeeds. Its false makes no difference, since the boundary restarts after any check that
  // doesn't fail.
  const check = vi.spyOn(updates, 'check').mockRejectedValueOnce(new TypeError('Failed to fetch'));
  // Replaced so that the page running the tests isn't loaded again.
  const restart = vi.spyOn(updates, 'restart').mockResolvedValue();
  check.mockResolvedValueOnce(false);
  router.replace('/map');
  router.push('/starred');
  const again = page.getByRole('button', { name: 'Try again' });
  await again.click();
  expect([check.mock.calls.length, restart.mock.calls.length]).toEqual([1, 0]);
  // The button is still there, because for an UnloadedScreen the boundary keeps the caught error
  // and leaves the way out to the restart.
  await again.click();
  await expect.poll(() => restart.mock.calls.length).toBe(1);
  fault = null;
});
