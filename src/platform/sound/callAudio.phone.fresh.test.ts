/*
 * Checks on a fake call manager that overlapping users of the call sound are counted, and that
 * only the last one to stop gives it back.
 */
import { expect, it, vi } from 'vitest';
import { callAudio } from './callAudio.ts';
import { callSound, pausesForTalk } from './callSound';

const did = vi.hoisted(() => [] as string[]);

vi.mock('react-native', () => ({ DeviceEventEmitter: {} }));
vi.mock('react-native-incall-manager', () => ({
  default: { start: () => did.push('start'), stop: () => did.push('stop') },
}));

it('gives the sound back when nobody talks any more, and not before', () => {
  callAudio.start('audio'); // a game's voice
  expect(pausesForTalk()).toBe(true);
  callAudio.start('audio'); // the call that ends it
  callAudio.stop();
  // Two starts and one stop leave one holder, so the manager has not been stopped.
  expect([did, callSound.get() !== null]).toEqual([['start', 'start'], true]);
  callAudio.stop();
  // One stop too many: the count stays at 0 instead of going below.
  callAudio.stop();
  expect([did.at(-1), callSound.get(), pausesForTalk()]).toEqual(['stop', null, false]);
  callAudio.start('video');
  callAudio.stop();
  expect(did.slice(-2)).toEqual(['start', 'stop']);
});
