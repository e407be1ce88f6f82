/*
 * Tests of when the app looks for newer scripts, when it restarts into them and where the user is
 * afterwards. `createUpdatedPhone` prepares a signed-in device with an update waiting, and
 * `goAway` makes an absence of any length by moving the device's clock. The fake device counts
 * checks and restarts; the new start itself is played by ending the phone and opening the same
 * device again.
 */
import { setTimeout as wait } from 'node:timers/promises';
import { expect } from 'vitest';
import { createDevice, type Device } from './fake/device';
import type { Phone } from './fake/phone';
import { it, signIn } from './world';

const MINUTE = 60_000;
/** Ada's, with Noor and Sam. */
const CIRCLE = 'c1c1e001-0000-4000-8000-000000000000';
/** Ada's and Noor's. */
const DIRECT = 'd14ec001-0000-4000-8000-000000000000';

/** A phone on which newer scripts wait for the app. Ada has signed in there. */
async function createUpdatedPhone(open: (device: Device) => Phone) {
  const device = createDevice();
  Object.assign(device.updates, { isEnabled: true, isThere: true });
  const phone = open(device);
  await signIn(phone);
  await phone.close();
  return device;
}

async function goAway(phone: Phone, device: Device, ms: number) {
  await phone.turnTo('background');
  // Moved while the app is in the background, so that it finds the later time on its return. The
  // shifts add up and are not taken back.
  device.ahead += ms;
  await phone.turnTo('active');
}

it('finds an update after ten minutes, and starts it in the chat where the user was', async ({ open }) => {
  const device = await createUpdatedPhone(open);
  const { updates } = device;
  device.openedBy = 'velmora://j/ABC234'; // somebody's invitation
  const phone = open(device);
  await phone.see('Join a circle.');
  await phone.follow(`velmora://thread/${CIRCLE}`);
  await phone.see('At the crane');
  await wait(5_000); // the app lets its first screen go first
  const away = (ms: number) => goAway(phone, device, ms);
  await away(9 * MINUTE);
  expect(updates.checks).toBe(0);
  // 9 and 2 minutes make 11 since the start, so the ten minutes are not counted anew for each
  // absence.
  await away(2 * MINUTE);
  await expect.poll(() => updates.checks).toBe(1);

  // 55 seconds are too short an absence. The next three last two minutes each, but the phone is
  // offline, a name is being entered or a call is on.
  await away(MINUTE - 5_000);
  expect(updates.restarts).toBe(0);
  device.isOnline = false;
  await away(2 * MINUTE);
  device.isOnline = true;
  await phone.follow('velmora://new/name');
  await away(2 * MINUTE);
  expect(updates.restarts).toBe(0);
  await phone.follow(`velmora://thread/${CIRCLE}`);
  await phone.press('Voice call');
  await away(2 * MINUTE);
  await phone.press('Leave call');
  await phone.see('At the crane');
  expect(updates.restarts).toBe(0);
  // 61 seconds, now online, in a chat and with no call, are enough.
  await away(MINUTE + 1_000);
  await expect.poll(() => updates.restarts).toBe(1);
  phone.end();

  // `openedBy` still holds the invitation, so this start has to prefer the remembered chat, and
  // the one after it must not.
  const restarted = open(device);
  await restarted.see('At the crane');
  restarted.end();
  await open(device).see('Join a circle.'); // a later start is the link's own again
});

it('does not follow the notification again that once opened the app', async ({ open }) => {
  const device = await createUpdatedPhone(open);
  // Stays on the device through the restart, just as the link does in the test above.
  device.tapped = { kind: 'message', roomId: DIRECT };
  const phone = open(device);
  await phone.see('I come by for the scarf');
  await phone.follow(`velmora://thread/${CIRCLE}`);
  await wait(5_000);
  await goAway(phone, device, 11 * MINUTE);
  await expect.poll(() => device.updates.checks).toBe(1);
  await goAway(phone, device, 2 * MINUTE);
  await expect.poll(() => device.updates.restarts).toBe(1);
  phone.end();

  const restarted = open(device);
  await restarted.see('At the crane');
  // Leaves time for a late move to the notification's chat, which the first sight of the circle
  // would not reveal.
  await wait(1_000);
  expect(restarted.texts().join()).toContain('At the crane');
});
