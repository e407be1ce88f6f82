/*
 * Runs both screens in a browser over a small backend that answers reads from row and records
 * writes in wrote. It covers what the store alone cannot show: a change made on one screen and
 * then another on the next, and a change of user while a write is still under way. Writes do not
 * alter row, so a test that wants other stored values must set it itself.
 */
import type {} from '@vitest/browser-playwright';
import { router, Stack } from 'expo-router';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { setOwner } from '@/backend/data/owner';
import { ThemeProvider } from '@/design/theme/ThemeProvider';
import { SignedIn } from '@/testing/signedIn';
import { standStill } from '@/testing/motion';
import { showRoutes } from '@/testing/stage';
import { NotificationsScreen } from './NotificationsScreen';
import { QuietHoursScreen } from './QuietHoursScreen';

/** What the backend keeps of whoever is signed in, and what it was sent. */
let row: Record<string, unknown>;
/**
 * The bodies in order of arrival. One is added before its answer, so a write that still hangs is
 * counted too.
 */
let wrote: Record<string, unknown>[];
/**
 * What a write waits for before it is answered. Undefined lets it through at once.
 */
let isThrough: Promise<void> | undefined;

/**
 * Takes the routes down again; set anew by each showRoutes.
 */
let release = () => {};
beforeEach(() => {
  row = { quiet_start: 1320, quiet_end: 420 };
  wrote = [];
  isThrough = undefined;
  setOwner('Ines');
  release = showRoutes({
    './_layout.tsx': () => (
      <ThemeProvider>
        <SignedIn
          answers={{
            // Reads row at the time of the request, so replacing it changes the next read.
            async notification_prefs({ method, body }) {
              if (method === 'GET') return [row];
              wrote.push(body);
              await isThrough;
            },
          }}
        >
          <Stack screenOptions={{ headerShown: false, animation: 'none' }} />
        </SignedIn>
      </ThemeProvider>
    ),
    './index.tsx': NotificationsScreen,
    './quiet-hours.tsx': QuietHoursScreen,
  });
});
afterEach(() => {
  release();
  setOwner(null);
});

standStill();

const button = (name: string | RegExp) => page.getByRole('button', { name });
const theSwitch = (name: string) => page.getByRole('switch', { name, exact: true });

// ArrowUp moves the hour from 22 to 23, so 1320 becomes 1380. The second write must name calls
// without the times.
it('keeps the quiet hours that were changed on their own screen, whatever changes next', async () => {
  await button('Quiet hours from 22:00 until 07:00. Change them').click();
  await button('Quiet hours from 22:00 to 07:00').click();
  await expect.element(button('Save 22:00 to 07:00')).toBeVisible();
  page.getByRole('slider', { name: 'From hour' }).element().focus();
  await userEvent.keyboard('{ArrowUp}');
  await button('Save 23:00 to 07:00').click();
  await expect.element(button('Quiet hours from 23:00 to 07:00')).toBeVisible();
  router.back();
  await theSwitch('Calls').click();
  await expect.element(page.getByText('Saved')).toBeVisible();
  expect(wrote).toMatchObject([{ quiet_start: 1380, quiet_end: 420 }, { calls: false }]);
  expect(wrote.at(-1)).not.toHaveProperty('quiet_start'); // another device may have changed it
});

it('gives nobody the choices of whoever was signed in before', async () => {
  const { promise, resolve: letThrough } = Promise.withResolvers<void>();
  // From here on writes hang, so the first stays open while the user changes.
  isThrough = promise;
  await theSwitch('Calls').click();
  await theSwitch('Check-ins').click(); // waits for its turn
  // Replaced before the owner is, so that the read for the new owner finds these times.
  row = { quiet_start: 60, quiet_end: 120 };
  setOwner('Noor');
  await expect.element(button('Quiet hours from 01:00 until 02:00. Change them')).toBeVisible();
  // The row has no calls column, so the default, on, must show and not the choice made a moment
  // ago.
  await expect.element(theSwitch('Calls')).toBeChecked();
  // The old write ends only now, under the new owner, and must not disturb what follows.
  letThrough();
  await theSwitch('Moments').click();
  await expect.element(page.getByText('Saved')).toBeVisible();
  // Two writes, not three: the check-ins change that was waiting its turn is never sent.
  expect(wrote.map(({ calls, flares, moments }) => [calls, flares, moments])).toEqual([
    [false, undefined, undefined],
    [undefined, undefined, false],
  ]);
});
