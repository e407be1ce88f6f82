import { beforeEach, expect, it, vi } from 'vitest';
import { setSoundsOn } from '@/backend/push/sounds';
import { playConnect, setBaseAudioMode, startRingtone, stopRingtone } from './callSounds';

const phone = vi.hoisted(() => ({
  did: [] as string[],
  ring: () => {},
  end: () => {},
}));

vi.mock('@/backend/client/supabase', () => ({ supabase: {} }));
vi.mock('@/platform/sound/vibration', () => ({
  vibration: {
    start: (pattern: unknown, repeat = false) => phone.did.push(`vibrate ${pattern} ${repeat}`),
    stop: () => phone.did.push('still'),
  },
}));
vi.mock('@/platform/sound/callAudio', () => ({
  callAudio: { startRingtone: () => phone.ring(), stopRingtone: () => phone.did.push('silent') },
}));
vi.mock('@/platform/sound/audio', () => ({
  setAudioMode: async (mode: string) => void phone.did.push(mode),
  createAudioPlayer: () => ({
    listen: ({ onEnd }: { onEnd(): void }) => void (phone.end = onEnd),
    setVolume: (volume: number) => phone.did.push(`volume ${volume}`),
    play: () => phone.did.push('play'),
    release: () => phone.did.push('release'),
  }),
}));

beforeEach(() => {
  phone.did = [];
  setSoundsOn(true);
});

it('says that the other one is there, when the user wants sounds', () => {
  playConnect();
  phone.end();
  expect(phone.did).toEqual(['vibrate 12 false', 'volume 0.6', 'play', 'release']);
  setSoundsOn(false);
  playConnect();
  expect(phone.did).toHaveLength(4);
});

it('rings whatever the user wants, and vibrates when the phone can’t ring', () => {
  const told = vi.spyOn(console, 'error').mockReturnValue();
  setSoundsOn(false);
  phone.ring = () => {
    throw new Error('no sound');
  };
  startRingtone();
  stopRingtone();
  expect(phone.did).toEqual(['vibrate 0,600,400,600,1200 true', 'still', 'silent']);
  expect(told).toHaveBeenCalledExactlyOnceWith('[velmora] ring.start:', expect.anything());
});

it('sets how the app sounds among others once', () => {
  setBaseAudioMode();
  setBaseAudioMode();
  expect(phone.did).toEqual(['playback']);
});
