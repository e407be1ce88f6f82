/*
 * Checks which address a link opens and what it leaves for takeRingIntent. Ordinary links come
 * back unchanged, while those of the ring screen open no screen of their own and hand on an intent
 * if their action and time hold.
 */
import { expect, it } from 'vitest';
import { takeRingIntent } from '@/calls/ringIntent';
import { redirectSystemPath } from './openingLink';

const launch = (more: string) => `velmora:///?launch=call${more}`;

// These come close to a ring link or are hard to read: a broken percent escape, "launch=call"
// inside another value, "calls" for "call", and a very long code.
it.each([
  '/j/ABC234',
  'https://velmora.test/c/%E0%A4%A',
  '/join?code=relaunch=call',
  '/thread/1?launch=calls',
  `/j/${'A'.repeat(10_000)}`,
])('lets an ordinary link through', async (path) => {
  expect(await redirectSystemPath({ path, initial: true })).toBe(path);
  expect(takeRingIntent()).toBeNull();
});

it('opens no screen for a link of the ring screen, and hands on what the user did there', async () => {
  // The %20 comes back as a space, and neither the title nor the empty mode shows up in the data.
  const path = launch(`&ring=answer&at=${Date.now()}&roomId=room&who=Noor%20A&title=x&mode=&nonce=${'n'.repeat(64)}`);
  expect(await redirectSystemPath({ path, initial: true })).toBe('/');
  const data = { kind: 'call', roomId: 'room', who: 'Noor A' };
  expect(takeRingIntent()).toEqual({ action: 'answer', data, nonce: 'n'.repeat(64) });
  // Taking the intent empties its place, so one answer can't be acted on twice.
  expect(takeRingIntent()).toBeNull();
  expect(await redirectSystemPath({ path, initial: false })).toBeNull();
  expect(takeRingIntent()).toMatchObject({ data });
});

// The last two rows lie outside the accepted time on either side, 46 seconds ago and 62 seconds
// ahead.
it.each([
  ['nothing', () => ''],
  ['an unknown action', (now: number) => `&ring=decline&at=${now}`],
  ['no time', () => '&ring=open'],
  ['a time that is none', () => '&ring=open&at=soon'],
  ['a ring long over', (now: number) => `&ring=open&at=${now - 46_000}`],
  ['a ring to come', (now: number) => `&ring=open&at=${now + 62_000}`],
])('hands on nothing of a ring link with %s', async (_what, more) => {
  // A good ring link answers null here too, so only the next line tells that this one was refused.
  expect(await redirectSystemPath({ path: launch(more(Date.now())), initial: false })).toBeNull();
  expect(takeRingIntent()).toBeNull();
});
