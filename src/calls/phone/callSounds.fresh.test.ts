/*
 * Checks the sounds of a call by replacing the vibration, ringtone and player modules with fakes
 * that write what they are told into one list, `phone.did`. The order in that list is what the
 * tests compare.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { setSoundsOn } from '@/backend/push/sounds';
import { playConnect, setBaseAudioMode, startRingtone, stopRingtone } from './callSounds';

const phone = vi.hoisted(() => ({
  did: [] as string[],
  ring: (_seconds: number, _vibration: number[]) => {},
  end: () => {},
}));

vi.mock('@/backend/client/supabase', () => ({ supabase: {} }));
vi.mock('@/platform/sound/vibration', () => ({
  vibration: {
    start: (ms: number) => phone.did.push(`vibrate ${ms}`),
  },
}));
vi.mock('@/platform/sound/callAudio', () => ({
  callAudio: {
    startRingtone: (seconds: number, vibration: number[]) => phone.ring(seconds, vibration),
    stopRingtone: () => phone.did.push('silent'),
  },
}));
vi.mock('@/platform/sound/audio', () => ({
  setAudioMode: async (mode: string) => void phone.did.push(mode),
  createAudioPlayer: () => ({
    // Keeps the player's `onEnd`, so that a test can end the sound itself and see the player
    // released.
    listen: ({ onEnd }: { onEnd(): void }) => void (phone.end = onEnd),
    setVolume: (volume: number) => phone.did.push(`volume ${volume}`),
    play: () => phone.did.push('play'),
    release: () => phone.did.push('release'),
  }),
}));

// The fakes look `did` up at each call, so a new array is enough to start afresh.
beforeEach(() => {
  phone.did = [];
  setSoundsOn(true);
});

it('says that the other one is there, when the user wants sounds', () => {
  playConnect();
  phone.end();
  expect(phone.did).toEqual(['vibrate 12', 'volume 0.6', 'play', 'release']);
  setSoundsOn(false);
  playConnect();
  // Still the four entries from before: with sounds off, playConnect returns before it even
  // vibrates.
  expect(phone.did).toHaveLength(4);
});

it('rings whatever the user wants, and vibrates for as long', () => {
  setSoundsOn(false);
  phone.ring = (seconds, vibration) => {
    // The pattern alternates pauses and buzzes in milliseconds, so its sum is its whole length.
    // The ring must outlast it, but by less than 3 seconds.
    const lasts = vibration.reduce((sum, ms) => sum + ms) / 1000;
    phone.did.push(`ring ${vibration.slice(0, 7)}`, `${seconds > lasts && lasts > seconds - 3}`);
  };
  startRingtone();
  stopRingtone();
  expect(phone.did).toEqual(['ring 0,600,400,600,1200,600,400', 'true', 'silent']);
});

// The flag behind this lives as long as the module and is not reset between tests, so no earlier
// test may set the mode.
it('sets how the app sounds among others once', () => {
  setBaseAudioMode();
  setBaseAudioMode();
  expect(phone.did).toEqual(['playback']);
});
