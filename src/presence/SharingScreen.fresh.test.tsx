/*
 * Drives the sharing screen in a browser against a small backend that lives in this file.
 * `membership` is its one row: reads return it and a successful PATCH changes it, so what the
 * screen reads later fits what it saved. `wrote` lists saved changes and sent beacons in the order
 * in which they arrive. `isRefusing` makes only saving fail, while `isAway` makes every request
 * for memberships fail.
 */
import type {} from '@vitest/browser-playwright';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { askLocation } from '@/platform/device/permissionGrants';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { circleOf, SignedIn } from '@/testing/signedIn';
import { SharingScreen } from './SharingScreen';

// With `spy` the real functions stay in place but can be given answers, as the first test does for
// `askLocation`.
vi.mock('@/platform/device/permissionGrants', { spy: true });

const family = circleOf(1, 'Family');
/** The user's membership in that circle, as the backend has it. */
let membership: Record<string, unknown>;
let isRefusing = false;
let isAway = false;
const wrote: string[] = [];

let release = () => {};
beforeEach(() => {
  membership = { constellation_id: family.id, share_place: true, share_exact: false, keep_history: true };
  // Emptied in place, because the handlers in `open` push to this same array.
  wrote.length = 0;
  open();
});
function open() {
  release = show(
    <SignedIn
      rooms={[family]}
      answers={{
        memberships({ method, body }) {
          if (isAway) throw new TypeError('Failed to fetch');
          if (method !== 'PATCH') return [membership];
          if (isRefusing) throw new Error('offline');
          // Reached only when the change is not refused, so the list holds what was saved and not
          // what was tried.
          wrote.push(JSON.stringify(body));
          Object.assign(membership, body);
          return [{ id: family.memberId }];
        },
        beacons({ method }) {
          if (method === 'POST') wrote.push('beacon');
        },
      }}
    >
      <SharingScreen />
    </SignedIn>,
  );
}
afterEach(() => {
  release();
  vi.restoreAllMocks();
  isRefusing = isAway = false;
  // Also drops one-time answers that a failed test left unused, which would otherwise go to the
  // next one.
  vi.mocked(askLocation).mockReset();
});

standStill();

const theSwitch = (name: string) => page.getByRole('switch', { name });
const button = (name: string) => page.getByRole('button', { name, exact: true });

it('shares the exact place only after a yes and with the permission, and then at once', async () => {
  const exact = theSwitch('Exact location, Family');
  // The first "yes" meets a blocked permission and must save nothing; the second is granted and
  // goes through.
  vi.mocked(askLocation).mockResolvedValueOnce('blocked').mockResolvedValueOnce('while');
  await exact.click();
  await button('Share').click();
  await button('Not now').click();
  expect(wrote).toEqual([]);
  await exact.click();
  await button('Share').click();
  await expect.element(exact).toBeChecked();
  // The order matters: the beacon reads `share_exact` from the memberships, so it can carry the
  // exact place only once that is saved.
  await vi.waitFor(() => expect(wrote).toEqual(['{"share_exact":true}', 'beacon']));
});

it('tells a circle at once what the phone measures and it could not see before', async () => {
  await theSwitch('Battery, Family').click();
  await vi.waitFor(() => expect(wrote).toEqual(['{"share_battery":true}', 'beacon']));
});

it('puts a switch back that was not saved, and says so', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  isRefusing = true;
  const place = theSwitch('Place, Family');
  await place.click();
  await button('Turn off').click();
  await expect.element(page.getByText("That didn't save. Nothing changed. Try again.")).toBeVisible();
  await expect.element(place).toBeChecked();
});

it('says "Home" only while it may learn where that is', async () => {
  const home = theSwitch("Say Home when I'm home");
  await home.click();
  await expect.element(home).toBeChecked();
  await theSwitch('Keep 30 days of history').click();
  await expect.element(home).not.toBeChecked();
  await expect.element(home).toBeDisabled();
  // Home is shown as off without a write of its own: only the history was saved as false.
  expect(wrote).toEqual(['{"blur_at_home":true}', '{"keep_history":false}']);
});

it('reads what is shared as soon as there is a connection', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // The screen from `beforeEach` has already read everything, so it is taken down and opened again
  // without a connection.
  release();
  isAway = true;
  const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  dispatchEvent(new Event('offline'));
  open();
  await expect.element(page.getByText('Reading what you share.')).toBeVisible();
  isAway = false;
  // Restored before the event, so that whoever reads `navigator.onLine` on hearing it finds the
  // connection back.
  onLine.mockRestore();
  dispatchEvent(new Event('online'));
  await expect.element(theSwitch('Place, Family')).toBeChecked();
});
