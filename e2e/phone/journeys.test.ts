/*
 * Plays whole journeys through the app against a local backend: a test opens one or two phones,
 * presses and types, then waits for words, for the device's state or for rows in the backend.
 * Where a phone has to be opened twice or its hardware matters, the test makes the device itself
 * and hands it to `open`. In the message test Noor has no phone and acts through a Supabase
 * client. What happens in its own time is polled, and plain expectations stand where the state
 * must hold at once.
 */
import { createClient } from '@supabase/supabase-js';
import { randomUUID } from 'node:crypto';
import { expect } from 'vitest';
import WebSocket from 'ws';
import type { Backend } from '../../local/backend';
import { createDevice } from './fake/device';
import { answerVideo, callAda, ROOM } from './ringing';
import { it, PASSWORD, signIn } from './world';

/** With Sam, too. */
const CIRCLE = 'c1c1e001-0000-4000-8000-000000000000';

/** Ada's and Noor's own room. */
const COUPLE = 'c0ab1e01-0000-4000-8000-000000000000';

/** Noor writes to Ada. Answers how to ask whether it has arrived. */
async function writeToAda({ url, anonKey }: Backend) {
  const noor = createClient(url, anonKey, { realtime: { transport: WebSocket as never } });
  const { data: account } = await noor.auth.signInWithPassword({ email: 'noor@velmora.test', password: PASSWORD });
  // Messages name their sender by the membership in the room, not by the account, so that id is
  // looked up first.
  const mine = { constellation_id: ROOM, user_id: account.user?.id };
  const { data: member } = await noor.from('memberships').select('id').match(mine).single();
  // Chosen here, so that the receipts can be compared with it later without reading the message
  // back.
  const id = randomUUID();
  const message = { id, constellation_id: ROOM, sender_member_id: member?.id, kind: 'text', body: 'Awake?' };
  // The client reports a failed insert in `error` and doesn't throw, so without this check the
  // test would fail much later and less clearly.
  expect((await noor.from('messages').insert(message)).error).toBeNull();
  await noor.functions.invoke('ring', { body: { kind: 'message', roomId: ROOM } });
  // Asks with Noor's own session each time it is called, which makes it fit for polling.
  return async () => {
    const { data: receipts } = await noor.rpc('room_receipts', { p_room: ROOM });
    return receipts.some((receipt: { delivered_id: string }) => receipt.delivered_id === id);
  };
}

it('lets a finger drag its first screen down and up', async ({ open }) => {
  const phone = open();
  await phone.see('Hi, welcome to');
  await phone.drag(150);
  await phone.drag(-150);
});

it('signs somebody up with the code from their mail, and knows them when it is opened again', async ({
  open,
  backend,
}) => {
  // Shared by both openings, so that what the first one leaves on the device is there for the
  // second.
  const device = createDevice();
  const phone = open(device);
  // A fresh address for every run, so that the count of one mail below can't include older ones.
  const email = `mia-${randomUUID()}@velmora.test`;
  await phone.press('Let’s set you up');
  await phone.press('New here? Sign up');
  await phone.type('Email', email);
  await phone.press('Email me a code');
  await expect.poll(() => backend.mailbox.list(email)).toHaveLength(1);
  const [mail] = await backend.mailbox.list(email);
  await phone.type('Code from the email', mail?.code ?? '');
  await phone.press('Continue');
  await phone.type('Password', PASSWORD);
  await phone.press('Save password');
  await phone.type('Your name', 'Mia');
  await phone.press('Looks good');
  await phone.press('Next');
  await phone.press('Next');
  await phone.press('Go to Home');
  await phone.see('Home');
  await phone.close();
  // No sign-in comes between closing and this, so Home can appear just from what was kept.
  await open(device).see('Home');
});

it('tells the sender that a message has arrived, woken by its push without a screen', async ({ open, backend }) => {
  const device = createDevice();
  const phone = open(device);
  await signIn(phone);
  // Closed before Noor writes, so that no running app can report the message as arrived.
  await phone.close();
  const hasArrived = await writeToAda(backend);
  const pushes = async () =>
    (await fetch(`${backend.url}/local/pushes.json`)).json() as Promise<{ data: Record<string, string> }[]>;
  await expect.poll(pushes).toHaveLength(1);
  const [push] = await pushes();
  // Rules out that sending alone counts as arrival, without which the poll at the end would prove
  // nothing.
  expect(await hasArrived()).toBe(false);
  // The same device, opened without a screen, gets the data of the push that the backend recorded.
  open(device, false).push(push?.data ?? {});
  await expect.poll(hasArrived).toBe(true);
});

it('goes on with a call behind another app, after a phone call, and over a headset', async ({ open, backend }) => {
  const device = createDevice();
  const { call } = device;
  const phone = open(device);
  await signIn(phone);
  const noor = await callAda(backend, 'noor-1', 'video');
  await noor.repeat();
  await answerVideo(phone);
  // Keeps the first word of each track, its kind. The order counts in the comparisons below, with
  // audio ahead of video.
  const records = () => Array.from(call.tracks, (track) => track.split(' ')[0]);
  await expect.poll(records).toEqual(['audio', 'video']);
  noor.fallSilent();

  await phone.turnTo('background');
  // Not polled: the call has to be kept by the time the turn to the background is done.
  expect(call.isKept).toBe(true);
  for (const track of call.tracks) if (track.startsWith('video')) call.tracks.delete(track); // the phone closes it
  await phone.turnTo('active');
  // The video track was deleted just above, so this passes only once a new one is there.
  await expect.poll(records).toEqual(['audio', 'video']);

  // Set before the menu is opened, where Bluetooth is then chosen.
  call.hasHeadset = true;
  // Turns the camera off, which is why audio alone comes back after the phone call below.
  await phone.press('Camera');
  await phone.press(/^More/);
  await phone.press(/^Where the sound goes/);
  await phone.press('Bluetooth');
  await expect.poll(() => call.sound).toBe('BLUETOOTH');

  phone.talkElsewhere(true);
  // While somebody talks in the other call, neither microphone nor camera may stay open.
  await expect.poll(records).toEqual([]);
  phone.talkElsewhere(false);
  await expect.poll(records).toEqual(['audio']);
  // The route chosen before the interruption has to hold after it, without another press.
  await expect.poll(() => call.sound).toBe('BLUETOOTH');
  await phone.press('End call');
  await phone.see('Message');
  // Seeing the chat again comes first, and by then all tracks and the sound route must be gone.
  // `isKept` may follow a little later, so it is polled.
  expect([records(), call.sound]).toEqual([[], null]);
  await expect.poll(() => call.isKept).toBe(false);
});

it('says why a call needs the settings of the phone, to who answers it', async ({ open, backend }) => {
  const device = createDevice();
  // Refused before the app opens, so the app meets the refusal when the call is answered.
  device.refused.add('android.permission.RECORD_AUDIO');
  const phone = open(device);
  await signIn(phone);
  const noor = await callAda(backend, 'noor-1', 'video');
  await noor.repeat();
  await answerVideo(phone);
  await phone.see('Voice needs your microphone. You can allow it in Settings.');
  noor.fallSilent();
  await phone.press('Open Settings');
});

it('leads back from each room once, however many notifications were tapped', async ({ open }) => {
  const phone = open();
  await signIn(phone);
  const rooms = [
    { roomId: COUPLE, words: 'So this is our room.' },
    { roomId: CIRCLE, words: 'At the crane' },
  ];
  // Six taps, switching between the two rooms and ending in CIRCLE. Waiting for the words each
  // time makes sure that one room is open before the next tap.
  for (const { roomId, words } of [...rooms, ...rooms, ...rooms]) {
    phone.tap({ kind: 'message', roomId });
    await phone.see(words);
  }
  await phone.back();
  await phone.see('So this is our room.');
  // The first step back leads from CIRCLE to COUPLE and this one out of the rooms. Had every tap
  // stacked another screen, CIRCLE would show up here again and the last wait would fail.
  await phone.back();
  await phone.see("You're sharing");
});

it('walks through a chat with pictures and voice notes', async ({ open }) => {
  const phone = open();
  await signIn(phone);
  await phone.follow(`velmora://thread/${CIRCLE}`);
  await phone.see('At the crane');
  await phone.press('Play voice message');
  await phone.press('Not now'); // about saving battery
  await phone.press('On my way');
  await phone.see('On my way');
  await phone.press(/^Your photo/);
  await phone.see('You');
});

it('writes and reads what only two phones can read', async ({ open, backend }) => {
  const [ada, noor] = [open(), open()];
  await signIn(ada);
  await ada.follow('velmora://couples/secret');
  // Seen before Noor signs in on her phone, so the hint about her can still be true.
  await ada.see("Noor hasn't opened secret chat yet.");
  await signIn(noor, 'noor');
  await noor.follow('velmora://couples/secret');
  await noor.type('Write a secret message', 'The key is under the fern');
  await noor.press('Send');
  // Ada leaves and comes back, so that her screen opens anew after Noor has opened hers and
  // written.
  await ada.press(/^Back/);
  await ada.follow('velmora://couples/secret');
  await ada.see('The key is under the fern');
  await ada.type('Write a secret message', 'I will be there at eight');
  await ada.press('Send');
  await noor.see('I will be there at eight');
  // PostgreSQL allows a select without columns. It gives an empty row for each message, which is
  // enough for counting.
  const waiting = async () => (await backend.db.query('select from secret_messages')).rows.length;
  // Counts the whole table, so both messages must be gone from the backend once they have been
  // read.
  await expect.poll(waiting).toBe(0);
});
