/*
 * Mounts the distance screen, and in the last test the notice about location alone, in a real
 * browser with canned backend answers. The ledger is passed to `open` as a function, so each test
 * decides what it answers and when. `release` holds the unmounting of what is shown, and runs
 * after each test before the mocks are restored.
 */
import type {} from '@vitest/browser-playwright';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { permissions } from '@/platform/device/permissions';
import { standStill } from '@/testing/motion';
import { show } from '@/testing/stage';
import { DistanceScreen } from './DistanceScreen';
import { LocationOff } from './sharing/LocationOff';
import { circleOf, idOf, SignedIn } from '@/testing/signedIn';

/**
 * Does nothing at first, so the cleanup also works after a test that failed before it showed
 * anything.
 */
let release = () => {};
afterEach(() => {
  release();
  vi.restoreAllMocks();
});

standStill();

const captured_at = new Date().toISOString();
const ines = { member_id: idOf(201), display_name: 'Ines', captured_at, place_label: 'Alfama', geohash6: 'eycs0n' };
const noor = { member_id: idOf(202), display_name: 'Noor', captured_at, place_label: 'Graça & Sé', geohash6: 'eycs0p' };

function open(ledger: () => unknown) {
  const people = [ines, noor].map((row, i) => ({ ...row, user_id: idOf(i + 301), is_self: i === 0 }));
  release = show(
    <SignedIn
      rooms={[circleOf(1, 'Family')]}
      answers={{ constellation_people: () => people, constellation_ledger: ledger }}
    >
      <DistanceScreen />
    </SignedIn>,
  );
}

const button = (name: string) => page.getByRole('button', { name, exact: true });

it('says that the user shares no place only once that is known', async () => {
  // The ledger stays unanswered until `resolve` is called, which holds the screen in the state
  // where nothing is known yet.
  const { promise, resolve } = Promise.withResolvers<unknown>();
  open(() => promise);
  await expect.element(page.getByRole('progressbar')).toBeVisible();
  await expect.element(page.getByText('You', { exact: true })).toBeVisible(); // in the field
  // `elements()` looks once and does not wait, so it has to follow the two lines that prove the
  // screen is drawn.
  expect(page.getByText(/not sharing your place/i).elements()).toEqual([]);
  resolve([{ ...ines, geohash6: null }, noor]);
  await expect.element(page.getByText(/not sharing your place yet/)).toBeVisible();
});

it('looks an area up outside the app only after a yes', async () => {
  const opened = vi.spyOn(window, 'open').mockReturnValue(null);
  open(() => [ines, { ...noor, distance_m: 900 }]);
  await button('Noor, Graça & Sé').click();
  await button('Map of Graça & Sé. Open in Google Maps').click();
  expect(opened).not.toHaveBeenCalled();
  await button('Open').click();
  // Reading the parameter back from the parsed address shows that the "&" was encoded; otherwise
  // the query would end at "Graça ".
  expect(new URL(String(opened.mock.calls[0]?.[0])).searchParams.get('query')).toBe('Graça & Sé');
});

it('says how near people are shown, and names on the field whoever can not be placed', async () => {
  open(() => [ines, { ...noor, geohash6: null, place_label: null }]);
  await expect.element(page.getByText(/^Everyone sits by their area, so it is never closer/)).toBeVisible();
  await expect.element(page.getByRole('button', { name: /^Noor/ })).toBeVisible();
});

it('stops saying that location is off once it was allowed in the settings', async () => {
  const read = vi.spyOn(permissions, 'read').mockResolvedValue({ granted: false, mayAsk: false });
  release = show(<LocationOff exact={false} />);
  const line = page.getByText(/^Location is off for Velmora/);
  await expect.element(line).toBeVisible();
  // The new answer has to be in place before the event, which is what makes the notice ask again.
  read.mockResolvedValue({ granted: true, mayAsk: true });
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.poll(() => line.elements().length).toBe(0);
});
