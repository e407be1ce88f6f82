/*
 * Runs the prompt in a real browser page with small routes around it, to see when the question
 * appears and when it stays away. `openOn` starts at home and moves to a screen where the prompt
 * is hidden before its delay is over. Each test then goes home, where nothing but the user's
 * earlier answer can still hold the question back. Device, store and storage are shared between
 * tests, so they are set before each one.
 */
import type {} from '@vitest/browser-playwright';
import { type Href, router, Slot } from 'expo-router';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { JourneyContext, type JourneyContextValue } from '@/account/JourneyContext';
import { ThemeProvider } from '@/design/theme/ThemeProvider';
import { device } from '@/platform/device/device';
import { storage } from '@/platform/kept/storage';
import { standStill } from '@/testing/motion';
import { showRoutes } from '@/testing/stage';
import { askedNow, askToStayAwake } from '@/backend/push/stayAwake';
import './StayReachableCard'; // else it would be late, and look as if it stayed away
import { StayReachablePrompt } from './StayReachablePrompt';

// Opening a system screen succeeds here without doing anything.
vi.mock('@/platform/device/systemScreens', () => ({ systemScreens: { open: async () => {} } }));

/**
 * Has to equal the key the app stores under, since the tests seed and read it directly.
 */
const ASKED = 'velmora.stayAwake.asked';
const { apiLevel } = device;
/**
 * The prompt reads only `journey.kind`, so the rest of the context is left out.
 */
const arrived = { journey: { kind: 'ready', invite: null } } as unknown as JourneyContextValue;

let release = () => {};
beforeEach(async () => {
  // Only timeouts are faked, and they also move on with real time, so waiting for the page does
  // not stall.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  // Any level but null will do: with null, as in a browser, the prompt never gets ready.
  Object.assign(device, { apiLevel: 35 });
  askedNow.set(false);
  await storage.remove(ASKED);
});
afterEach(() => {
  release();
  vi.restoreAllMocks();
  vi.useRealTimers();
  Object.assign(device, { apiLevel });
});

standStill();

/** Opens the app, and a screen in it on which nobody is asked until they leave. */
async function openOn(path: Href) {
  release = showRoutes({
    './_layout.tsx': () => (
      <ThemeProvider>
        <JourneyContext value={arrived}>
          <Slot />
          <StayReachablePrompt />
        </JourneyContext>
      </ThemeProvider>
    ),
    './index.tsx': () => 'Home',
    './[...elsewhere].tsx': () => 'Elsewhere',
  });
  await expect.element(page.getByText('Home')).toBeVisible();
  router.replace(path);
  await expect.element(page.getByText('Elsewhere')).toBeVisible();
  // Has to outlast `motion.toastHold`, after which the prompt looks up whether it has asked
  // before.
  await vi.advanceTimersByTimeAsync(2600);
}

const question = page.getByRole('alert');

it('asks once, after a call that was open when the time came', async () => {
  await openOn('/call/family');
  expect(question.elements()).toEqual([]);
  router.replace('/');
  await expect.element(question).toBeVisible();
  await page.getByRole('button', { name: 'Not now' }).click();
  await expect.element(question).not.toBeInTheDocument();
  expect(await storage.read(ASKED)).toBe('1');
});

// A failed read counts as having been asked. In the last case the lookup is already over when the
// settings are opened, so the prompt must notice the change afterwards.
it.each<[who: string, before: () => unknown, there: () => unknown]>([
  ['was asked before', () => storage.write(ASKED, '1'), () => {}],
  ['may have been', () => vi.spyOn(storage, 'read').mockRejectedValue(new Error('locked')), () => {}],
  ['has gone there from the settings', () => {}, askToStayAwake],
])('asks nobody who %s', async (_, before, there) => {
  await before();
  await openOn('/notifications');
  await there();
  router.replace('/');
  await expect.element(page.getByText('Home')).toBeVisible();
  // Gives a question that wrongly appears the time to do so; an immediate look could miss it.
  await vi.advanceTimersByTimeAsync(500);
  expect(question.elements()).toEqual([]);
});
