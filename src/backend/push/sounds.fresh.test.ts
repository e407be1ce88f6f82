/*
 * Checks the sound switch and the plain functions that choose a call's sounds and vibrations. The
 * switch lives in module state, so its tests load the module anew for each case, write the stored
 * choice first and then watch what `loadSounds` makes of it. The other functions keep no state and
 * are tested through the import at the top.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { storage } from '@/platform/kept/storage';
import { arrivalHaptic, callCue, callSounds } from './sounds';

beforeEach(() => {
  // A new module starts with sounds on and no known choice. It is handed the very `storage` that
  // the tests write to, or it could load another copy.
  vi.resetModules();
  vi.doMock('@/platform/kept/storage', () => ({ storage }));
});

// Only '0' turns sounds off; a value that nobody wrote on purpose, such as 'yes', leaves them on.
it.each([
  ['0', false],
  ['1', true],
  ['yes', true],
])('starts from the stored choice %s', async (stored, on) => {
  await storage.write('velmora.sounds', stored);
  const { loadSounds, soundsOn } = await import('./sounds');
  expect(soundsOn()).toBe(true);
  await loadSounds();
  expect(soundsOn()).toBe(on);
});

it('keeps what the user chooses before the stored choice is read', async () => {
  await storage.write('velmora.sounds', '0');
  const { loadSounds, setSoundsOn, soundsOn } = await import('./sounds');
  // Not awaited, so the choice falls while the read is under way. `loadSounds` looks at `isKnown`
  // again after the read and drops the stored '0'.
  const loaded = loadSounds();
  setSoundsOn(true);
  await loaded;
  expect(soundsOn()).toBe(true);
  expect(await storage.read('velmora.sounds')).toBe('1');
});

// The end sounds once, on leaving a phase that was under way: 'signalling' to 'ending' is heard,
// 'ending' to 'ended' no more. 'joining' doesn't count as under way.
it.each<[string | null, string | null, string | null]>([
  ['connecting', 'connected', 'connect'],
  ['connected', 'connected', null],
  ['connected', 'ended', 'end'],
  ['signalling', 'ending', 'end'],
  ['joining', 'ended', null],
  ['ending', 'ended', null],
  [null, 'ended', null],
])('a call that goes from %s to %s sounds like %s', (before, after, cue) => {
  expect(callCue(before, after, true)).toBe(cue);
  expect(callCue(before, after, false)).toBeNull();
});

it('plays the ringback only once somebody was reached, and rings whatever the switch says', () => {
  const call = { role: 'caller', phase: 'signalling' };
  const calling = { enabled: true, call, rung: true, answered: false, incoming: false };
  expect(callSounds(calling)).toEqual({ ringback: true, ringtone: false });
  expect(callSounds({ ...calling, rung: false }).ringback).toBe(false);
  expect(callSounds({ ...calling, answered: true }).ringback).toBe(false);
  const called = { ...calling, call: null, incoming: true, enabled: false };
  expect(callSounds(called)).toEqual({ ringback: false, ringtone: true });
  // A call that is already there silences the ringtone, even though another one comes in.
  expect(callSounds({ ...called, call }).ringtone).toBe(false);
});

it('vibrates for what others send, outside of calls', () => {
  const arrival = { kind: 'flare', from: 'ada', me: 'me', busy: false, enabled: true };
  expect(arrivalHaptic(arrival)).toBe('firm');
  expect(arrivalHaptic({ ...arrival, kind: 'message', from: null })).toBe('soft');
  expect(arrivalHaptic({ ...arrival, kind: 'join' })).toBeNull();
  expect(arrivalHaptic({ ...arrival, from: 'me' })).toBeNull();
  expect(arrivalHaptic({ ...arrival, busy: true })).toBeNull();
});
