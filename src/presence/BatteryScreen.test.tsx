/*
 * Draws the battery screen for a signed-in user, with made-up server answers and a fixed battery
 * level, and works it as a user would. The answers note each saved setting and each beacon in
 * `wrote`, in order, and `isRefusing` makes saving fail. Both are set back before each test.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { battery } from '@/platform/device/battery';
import { show } from '@/testing/stage';
import { BatteryScreen } from './BatteryScreen';
import { circleOf, SignedIn } from '@/testing/signedIn';

let isRefusing = false;
const wrote: string[] = [];
let release = () => {};

beforeEach(() => {
  // 19% is just under the limit of 20%, so "Only when low" lets the circles see it.
  vi.spyOn(battery, 'level').mockResolvedValue(0.19);
  isRefusing = false;
  wrote.length = 0;
  // Sharing is off, so the screen opens with "Never" chosen.
  const membership = { share_battery: false, battery_when_low: false, constellations: { kind: 'friends' } };
  release = show(
    <SignedIn
      rooms={[circleOf(1, 'Family')]}
      answers={{
        memberships({ method, body }) {
          if (method !== 'PATCH') return [membership];
          // A change that was not saved shows as an empty answer, not as an error.
          if (isRefusing) return [];
          wrote.push(JSON.stringify(body));
          return [{ id: 'mine' }];
        },
        beacons({ method }) {
          if (method === 'POST') wrote.push('beacon');
        },
      }}
    >
      <BatteryScreen />
    </SignedIn>,
  );
});
afterEach(() => {
  release();
  vi.restoreAllMocks();
});

/**
 * The patterns match how a name starts, so words after the title don't matter.
 */
const choice = (name: RegExp) => page.getByRole('radio', { name });

it('shows how the choice looks to the circles, and tells them the level that they may see now', async () => {
  await expect.element(choice(/^Never/)).toBeChecked();
  // `elements()` looks once and doesn't wait, so the check above has to see the screen drawn
  // first.
  expect(page.getByText('19%').elements()).toEqual([]);
  await choice(/^Only when low/).click();
  await expect.element(page.getByText('Battery shows only under 20%')).toBeVisible();
  // The order counts: the setting is saved before the beacon goes out.
  await vi.waitFor(() => expect(wrote).toEqual(['{"share_battery":true,"battery_when_low":true}', 'beacon']));
});

it('goes back to the last choice when the new one was not saved', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  await expect.element(choice(/^Never/)).toBeChecked();
  isRefusing = true;
  await choice(/^Always/).click();
  await expect.element(page.getByText("Your battery setting didn't save. Nothing changed. Try again.")).toBeVisible();
  await expect.element(choice(/^Never/)).toBeChecked();
});

it('does not speak of circles to somebody who has none', async () => {
  // The screen drawn before each test has a circle, so it makes way for one without. The new
  // `release` lets the cleanup take this one down.
  release();
  release = show(
    <SignedIn>
      <BatteryScreen />
    </SignedIn>,
  );
  await expect.element(page.getByText("You're not in a circle yet, so nobody sees it.")).toBeVisible();
});
