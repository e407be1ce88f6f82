/*
 * Mounts the provider and the guard around a handful of routes in a browser, and checks where each
 * state of the sign-in leads. A test sets the auth store, Layout hands it to the context, the
 * provider derives the journey from it, and the guard replaces the route where it has to. Screen
 * prints kind and path as one text, and that text is what the tests wait for. The store and the
 * list of opened paths are shared by all tests, so both are set back before each one.
 */
import type { Session } from '@supabase/supabase-js';
import { router, Stack, useIsFocused, usePathname, type Href } from 'expo-router';
import { useEffect } from 'react';
import { Text } from 'react-native';
import { beforeEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { storage } from '@/platform/kept/storage';
import { createStore, useStore } from '@/store';
import { showRoutes } from '@/testing/stage';
import { AuthContext, type AuthContextValue, type AuthStatus } from './AuthContext';
import { useJourney } from './JourneyContext';
import { JourneyProvider } from './JourneyProvider';
import { RouteGuard } from './RouteGuard';
import { useSignOut } from './useSignOut';

const INVITE = 'velmora.journey.invite';
/**
 * The key ends with the user id, so it is only the right one while the tests sign in as 'ada'.
 */
const STEP = 'velmora.journey.step.ada';

const auth = createStore<{ status: AuthStatus; user: string | null }>({ status: 'loading', user: null });
const signOut = vi.fn<() => Promise<void>>(async () => auth.set({ status: 'signed-out', user: null }));
const opened: string[] = [];
/**
 * Kept outside the component, because the pressed screen may be gone before its sign-out ends; the
 * cleanup awaits it here.
 */
let leaving = Promise.resolve();

function Layout() {
  const { status, user } = useStore(auth);
  const session = user ? ({ user: { id: user } } as Session) : null;
  return (
    <AuthContext value={{ status, session, signOut } as unknown as AuthContextValue}>
      <JourneyProvider>
        <Stack screenOptions={{ animation: 'none' }} />
        <RouteGuard />
      </JourneyProvider>
    </AuthContext>
  );
}

function Screen() {
  const path = usePathname();
  const { journey, advance } = useJourney();
  const leave = useSignOut();
  // The empty dependencies make this run once per mounting, so the list counts how often a screen
  // was opened, not how often it was drawn.
  useEffect(() => void opened.push(path), []);
  // Screens further down the stack stay mounted and are given the current path as well; without
  // this line the same text could be found twice.
  if (!useIsFocused()) return null;
  return (
    <>
      <Text>
        {journey.kind} at {path}
      </Text>
      <Text onPress={() => void (leaving = leave())}>Sign out of {path}</Text>
      <Text onPress={() => advance('profile-created')}>Made a profile at {path}</Text>
      <Text onPress={() => advance('intro-seen')}>Read the introduction at {path}</Text>
    </>
  );
}

const files = ['index', 'welcome', 'email', 'register', 'intro/[step]', 'sky', 'us', 'join', 'j/[code]'];
const routes = Object.fromEntries(files.map((file) => [`./${file}.tsx`, Screen]));
const at = (words: string) => expect.element(page.getByText(words, { exact: true })).toBeVisible();
const press = (words: string) => page.getByText(words, { exact: true }).click();

beforeEach(async ({ onTestFinished }) => {
  await storage.remove(...(await storage.keys('velmora.')));
  opened.length = 0;
  auth.set({ status: 'loading', user: null });
  signOut.mockClear();
  // The router takes its first route from the address, so this has to come before the routes are
  // shown.
  history.replaceState(null, '', '/');
  const release = showRoutes({ './_layout.tsx': Layout, ...routes });
  onTestFinished(async () => {
    await leaving; // or it would lead the next test to the welcome screen
    release();
    await new Promise((done) => setTimeout(done, 100)); // a browser goes back a moment after it was told to
  });
  await at('booting at /');
});

it('keeps the invite of a link through signing up, and leads to it in the end', async () => {
  auth.set({ status: 'signed-out', user: null });
  router.push('/j/abc123' as Href);
  await at('signed-out at /welcome');
  // The guard starts the stack over, so the screen of the link must not be left behind the welcome
  // screen.
  await expect.poll(() => router.canGoBack()).toBe(false);
  expect(JSON.parse((await storage.read(INVITE)) ?? '')).toEqual({ code: 'ABC123', at: expect.any(Number) });

  auth.set({ status: 'needs-profile', user: 'ada' });
  await at('needs-profile at /register');
  // This stores a step before the account is ready. Without one, 'ready' would lead straight home,
  // as the last test shows, and the introduction would be skipped.
  await press('Made a profile at /register');
  auth.set({ status: 'ready', user: 'ada' });
  await at('onboarding at /intro/1');
  await press('Read the introduction at /intro/1');
  expect(await storage.read(STEP)).toBe('circle');
  // The welcome screen is not one for this stage, so the guard has to decide again: with the step
  // 'circle' and an invite waiting, it chooses /join.
  router.replace('/welcome');
  await at('onboarding at /join');
});

it('signs out to an empty stack, with nothing left, and opens the welcome screen once', async () => {
  await storage.write(STEP, 'done');
  auth.set({ status: 'ready', user: 'ada' });
  router.replace('/sky' as Href);
  router.push('/us' as Href);
  await at('ready at /us');
  vi.spyOn(console, 'error').mockReturnValue();
  // The session ends first and the failure comes after, so leaving the screen and removing the
  // step must not depend on the promise succeeding.
  signOut.mockImplementationOnce(async () => {
    auth.set({ status: 'signed-out', user: null });
    throw new Error('no push service');
  });
  await press('Sign out of /us');
  await at('signed-out at /welcome');
  await expect.poll(() => storage.read(STEP)).toBeNull();
  // A second opening would come a little after the first; without this pause the count below could
  // be taken too early.
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(router.canGoBack()).toBe(false);
  expect(opened.filter((path) => path === '/welcome')).toHaveLength(1);
});

it('opens every screen anew when one person follows another at once', async () => {
  for (const user of ['ada', 'noor']) await storage.write(`velmora.journey.step.${user}`, 'done');
  auth.set({ status: 'ready', user: 'ada' });
  router.replace('/sky' as Href);
  router.push('/us' as Href);
  await at('ready at /us');
  // In between there is no user but also no 'signed-out', so the guard keeps 'ada' as the last
  // person. When 'noor' arrives the ids differ, and it starts over at '/'.
  auth.set({ status: 'loading', user: null });
  await at('booting at /us');
  auth.set({ status: 'ready', user: 'noor' });
  await at('ready at /');
  expect(router.canGoBack()).toBe(false);
});

it('leads away from the start screen too, which anybody may see', async () => {
  auth.set({ status: 'profile-error', user: 'ada' });
  await at('profile-error at /');
  await press('Sign out of /');
  await at('signed-out at /welcome');
  expect(router.canGoBack()).toBe(false);
});

it('forgets a step together with the account: who comes back is ready at once', async () => {
  await storage.write(STEP, 'intro');
  auth.set({ status: 'ready', user: 'ada' });
  await at('onboarding at /');
  // The user id goes to null and back, so the provider follows the step anew and finds it gone. A
  // step still held from before would give 'onboarding' again.
  auth.set({ status: 'signed-out', user: null });
  await storage.remove(STEP);
  auth.set({ status: 'ready', user: 'ada' });
  await at('ready at /');
  expect(await storage.read(STEP)).toBeNull();
});
