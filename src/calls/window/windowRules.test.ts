/*
 * Checks the plain rules that turn a call's state into words, routes and choices for the notice,
 * the strip and the small window. No bridge or screen is needed, as the rules take all they use as
 * arguments.
 */
import { expect, it } from 'vitest';
import { fakeCallState } from '../calls.fake';
import type { CallState } from '../session/callState';
import { callStrip, onWindowAction, serviceFor, windowClock, windowFocus, windowPicture } from './windowRules';

/**
 * Without other fields this is a connected audio call that has run for 60 seconds, on which the
 * expectations below rely.
 */
const call = (fields: Partial<CallState>) => fakeCallState(fields);

it.each<[string, CallState | null, string | null, string | null]>([
  ['rings', call({ phase: 'signalling' }), 'Ringing 0', 'Calling Noor… Tap to return'],
  ['is answered', call({ phase: 'joining', role: 'callee' }), 'Connecting… 0', 'Calling Noor… Tap to return'],
  ['runs', call({ seconds: 75 }), 'Audio call 7', 'Noor · 01:15 · Tap to return to the call'],
  ['runs for long', call({ seconds: 3725 }), 'Audio call 7', 'Noor · 1:02:05 · Tap to return to the call'],
  [
    'is broken off',
    call({ reconnecting: true }),
    'Reconnecting… 7',
    'Noor · Reconnecting… · Tap to return to the call',
  ],
  ['ends', call({ phase: 'ending' }), null, null],
  ['is none', null, null, null],
])('tells phone and app of a call that %s', (_, state, notice, line) => {
  const service = serviceFor(state, 'Noor', 7, 'audio', 'red');
  // The 7 is handed in as the start time and comes back only once the call has connected; before
  // that it is 0.
  expect(service && `${service.text} ${service.since}`).toBe(notice);
  // The word red is not a colour of the form # and six hex digits, so it is left out.
  expect(service?.colour).toBeUndefined();
  expect(callStrip(state, 'Noor', null, '/thread/1')?.line ?? null).toBe(line);
});

it('leads back to the call that there is, and to a ring when there is none', () => {
  const ring = { name: 'Sam' };
  expect(callStrip(null, null, ring, '/sky')).toEqual({
    route: '/call/ringing',
    line: 'Sam is calling. Tap to answer',
  });
  // A call under way goes before a ring, and an empty name becomes "the call".
  expect(callStrip(call({ mode: 'group' }), '', ring, '/sky')).toMatchObject({
    route: '/call/group',
    line: 'the call · 01:00 · Tap to return to the call',
  });
  expect(callStrip(call({ kind: 'video' }), 'Noor', ring, '/sky')?.route).toBe('/call/video');
  expect(callStrip(call({}), 'Noor', ring, '/call/ringing')).toBeNull();
  // The sheet for planning has a path under /call but shows no call, so the strip stays there.
  expect(callStrip(call({}), 'Noor', null, '/call/schedule')?.route).toBe('/call/audio');
});

it('shows a word in place of the clock until it runs again', () => {
  expect(windowClock(call({}), 7)).toEqual({ since: 7, word: '' });
  expect(windowClock(call({ reconnecting: true }), 7)).toEqual({ since: 0, word: 'Reconnecting…' });
  // Camera and picture have to come from the same person. Here one has only the first and the
  // other only the second.
  expect(windowPicture([{ cameraOn: true, picture: false }], { cameraOn: false, picture: true })).toBe('audio');
});

const peer = (userId: string, connected = true, picture = false) => ({ userId, connected, picture });

// The rows follow the order of preference. In the fourth, b was shown last but has lost the
// connection, so c follows. In the last nobody is connected, so that b speaks does not count and
// the first of all is taken.
it.each([
  ['speaks with a picture', [peer('a'), peer('b', true, true)], ['a', 'b'], 'a', 'b'],
  ['speaks', [peer('a'), peer('b', true, true)], ['a'], 'b', 'a'],
  ['was shown last', [peer('a'), peer('b'), peer('c', true, true)], [], 'b', 'b'],
  ['has a picture', [peer('a'), peer('b', false), peer('c', true, true)], [], 'b', 'c'],
  ['comes first', [peer('a', false), peer('b', false)], ['b'], 'b', 'a'],
])('shows the one in the small window who %s', (_, peers, speaking, last, shown) => {
  expect(windowFocus(peers, speaking, last)?.userId).toBe(shown);
});

it('does nothing to a call that is over', () => {
  expect(onWindowAction('hangup', call({}))).toEqual({ end: true });
  expect(onWindowAction('camera', call({ cameraOn: true }))).toEqual({ camera: false });
  expect(onWindowAction('camera', call({ phase: 'ended' }))).toBeNull();
});
