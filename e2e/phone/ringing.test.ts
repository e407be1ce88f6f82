/*
 * Tests of incoming calls, from the push that wakes a closed app to what is left when the call is
 * over. A `device` outlives the app: each `open(device)` is a new start that finds the sign-in,
 * notices and tap of earlier ones, and `false` starts it without a screen. Calls come from a
 * second phone or from `callAda`, which rings through the backend. Time is moved with
 * `device.ahead` instead of waiting.
 */
import { statSync } from 'node:fs';
import { expect } from 'vitest';
import { createDevice } from './fake/device';
import { answerVideo, callAda, pushOf, ROOM } from './ringing';
import { it, signIn } from './world';

it('lets two people talk, one of whom had the app closed, and leaves nothing of their call', async ({
  open,
  backend,
}) => {
  const [device, own] = [createDevice(), createDevice()];
  const closed = open(device);
  await signIn(closed);
  await closed.close();
  const noor = open(own);
  await signIn(noor, 'noor');
  await noor.follow(`velmora://thread/${ROOM}`);
  await noor.press('Video call');
  await expect.poll(() => pushOf(backend, 'call')).toMatchObject({ who: 'Noor' });
  const asleep = open(device, false);
  asleep.push(await pushOf(backend, 'call'));
  expect(device.notices.size).toBe(1);
  await asleep.close();

  const ada = open(device);
  await answerVideo(ada);
  // `records` is a function so that each poll counts the tracks afresh.
  const [{ call }, records] = [device, () => device.call.tracks.size];
  for (const phone of [ada, noor]) await phone.see('connected');

  await ada.turnTo('background');
  expect([records(), call.isKept]).toEqual([2, true]);
  ada.talkElsewhere(true);
  await expect.poll(records).toBe(1); // the camera
  ada.talkElsewhere(false);
  await expect.poll(records).toBe(2);
  await ada.turnTo('active');
  await noor.press('End call');
  for (const phone of [ada, noor]) await phone.see('under a minute');
  // Tracks and notices are spread into the list, so empty ones add nothing and exactly sound,
  // isKept and ring remain. A single leftover would make the list longer and fail the comparison.
  const left = ({ call: { tracks, sound, isKept }, notices, ring }: typeof device) => [
    ...tracks,
    ...notices.keys(),
    sound,
    isKept,
    ring,
  ];
  await expect
    .poll(() => [device, own].map(left))
    .toEqual([
      [null, false, null],
      [null, false, null],
    ]);
});

it('rings on behind other apps, and is still there until the caller gives up', async ({ open, backend }) => {
  const device = createDevice();
  const phone = open(device);
  await signIn(phone);
  const call = await callAda(backend, 'noor-1');
  // Rings at once and then every second until `giveUp`, so the call is still alive after each
  // change between background and foreground.
  await call.repeat();
  await phone.see('Answer');
  expect(device.ring?.seconds).toBe(40);
  expect(device.ring?.vibration).toHaveLength(57);
  await phone.turnTo('background');
  await expect
    .poll(() => device.notices.get('call-noor-1'))
    .toMatchObject({
      title: 'Noor',
      body: 'is calling you',
      channel: 'calls_v2',
    });
  // The app's own ring stops in the background, where the notice takes over.
  expect(device.ring).toBeNull();
  // The 44 bytes of the WAV header are taken off, and the rest is divided by the bytes in a
  // second. Anything from 38.5 up to 39.5 seconds rounds to 39, just under the 40 of the ring.
  const seconds = (statSync('assets/sounds/velmora_ringtone.wav').size - 44) / 32_000;
  expect(Math.round(seconds)).toBe(39); // a notification plays its sound once
  await phone.turnTo('active');
  await expect.poll(() => [device.notices.size, device.ring?.seconds]).toEqual([0, 40]);
  await phone.turnTo('background');
  await expect.poll(() => device.notices.size).toBe(1);
  await call.giveUp();
  await expect.poll(() => device.notices.size).toBe(0);

  const cut = await callAda(backend, 'noor-0'); // whose end nobody tells
  phone.push(await cut.wake('call'));
  await expect.poll(() => device.notices.size).toBe(1);
  // One second more than the 40 that a ring lasts, so the call is over although no cancel came.
  device.ahead = 41_000;
  await phone.turnTo('active');
  await expect.poll(() => device.notices.size).toBe(0);
});

it('wakes a phone on which the app is closed, rings there once it opens, and keeps word of a missed call', async ({
  open,
  backend,
}) => {
  const device = createDevice();
  const phone = open(device);
  await signIn(phone);
  await phone.close();
  const titles = () => Array.from(device.notices, ([place, { title, body }]) => [place, title, body]);

  const call = await callAda(backend, 'noor-2');
  const woken = open(device, false);
  const push = await call.wake('call');
  woken.push(push);
  expect(titles()).toEqual([['call-noor-2', 'Noor', 'is calling you']]);
  await woken.close();
  // The app is started by a tap on the notice, so the tap has to be on the device before `open`.
  Object.assign(device, { tapped: push, tappedAt: Date.now() });
  const opened = open(device);
  await opened.see('Answer'); // before anybody repeats the ring
  await expect.poll(() => [device.notices.size, device.ring?.seconds]).toEqual([0, 40]);
  opened.push(await call.wake('call-cancel'));
  await expect.poll(() => device.ring).toBeNull();
  await opened.close();

  const late = await callAda(backend, 'noor-5');
  // Both pushes are made in their usual order and then delivered the other way round, each to a
  // start of its own. Word of the cancel therefore has to outlast the closing of the app.
  const [ring, cancel] = [await late.wake('call'), await late.wake('call-cancel')];
  const first = open(device, false);
  first.push(cancel);
  await first.close();
  const second = open(device, false);
  second.push(ring);
  expect(titles().map(([, , body]) => body)).toEqual(['is calling you']);
  await expect.poll(() => titles().map(([, , body]) => body)).toEqual(['Missed call']);
  await second.close();
  device.notices.clear();

  const missed = await callAda(backend, 'noor-3');
  const asleep = open(device, false);
  asleep.push(await missed.wake('call'));
  asleep.push(await missed.wake('call-cancel'));
  const cut = await callAda(backend, 'noor-4'); // whose end nobody tells
  asleep.push(await cut.wake('call'));
  expect(titles().map(([, , body]) => body)).toEqual(['Missed call', 'is calling you']);
  asleep.end();
  device.ahead = 41_000;
  await open(device).see('Home');
  // noor-4 ran out of time and its notice is gone, while word of the missed noor-3 stays.
  await expect.poll(titles).toEqual([['call-noor-3', 'Noor', 'Missed call']]);
});
