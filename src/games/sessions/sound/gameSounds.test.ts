/*
 * Runs the game sounds against a make-believe phone and checks the music's volume, the making of
 * room and the kept choice. Each test builds its own phone, whose maps and set record what the
 * sounds do to it, with music and effects told apart by their source names. Calls go in through
 * the returned `sounds`, and the expectations read the records straight after.
 */
import { expect, it, vi } from 'vitest';
import type { AudioPlayer } from '@/platform/sound/audio.types';
import { createGameSounds } from './gameSounds';

/** A phone with room for so many players. */
function phone(room = 40) {
  // Source name to its volume now. A name leaves only on pause, not on release or when the sound
  // would be over, so an effect once played stays in here.
  const playing = new Map<string, number>();
  const held = new Set<string>();
  const stored = new Map<string, string>();
  let isInFront = true;
  let tell = (_isInFront: boolean) => {};
  const createAudioPlayer = vi.fn<(source: string | number) => AudioPlayer>((source) => {
    const name = String(source);
    if (held.size >= room) throw new Error('no more players');
    held.add(name);
    let volume = 1;
    return {
      setVolume(next: number) {
        volume = next;
        if (playing.has(name)) playing.set(name, next);
      },
      seek: async () => {},
      setLooping() {},
      play: () => void playing.set(name, volume),
      pause: () => void playing.delete(name),
      release: () => void held.delete(name),
    } as unknown as AudioPlayer;
  });
  const sounds = createGameSounds({
    createAudioPlayer,
    setAudioMode: async () => {},
    files: { win: 'win', lose: 'lose', tick: 'tick' } as never,
    music: 'music',
    soundsOn: () => true,
    read: async (key) => stored.get(key) ?? null,
    write: async (key, value) => void stored.set(key, value),
    foreground: { isInFront: () => isInFront, onFrontChange: (listener) => ((tell = listener), () => {}) },
  });
  const setFront = (next: boolean) => {
    isInFront = next;
    tell(next);
  };
  return { sounds, playing, held, stored, setFront };
}

it('has music while a game is in front, quieter while somebody talks', () => {
  const { sounds, playing, setFront } = phone();
  const leave = sounds.enter();
  expect(playing.get('music')).toBe(0.32);
  sounds.quiet(true);
  expect(playing.get('music')).toBe(0.07);
  sounds.quiet(false);
  setFront(false);
  expect(playing.has('music')).toBe(false);
  setFront(true);
  expect(playing.get('music')).toBe(0.32);
  sounds.set(false);
  sounds.play('win');
  expect([...playing.keys()]).toEqual([]);
  sounds.set(true);
  leave();
  expect(playing.has('music')).toBe(false);
});

it('lets the longest unused sounds go when the phone has no room for another', () => {
  const { sounds, playing, held } = phone(2);
  sounds.play('win');
  sounds.play('lose');
  // With room for two, the third player fails at first; win and lose are released, as two go at a
  // time, and the second try succeeds. So tick alone is held.
  sounds.play('tick');
  expect([[...held], playing.has('tick')]).toEqual([['tick'], true]);
});

it('remembers the choice, and takes none that it does not know', async () => {
  const { sounds, stored } = phone();
  stored.set('velmora.gameSound', 'maybe');
  await sounds.load();
  expect(sounds.isOn()).toBe(true);
  sounds.set(false);
  expect(stored.get('velmora.gameSound')).toBe('0');
  // A new phone, as a choice once known is not read again: load() returns at once after set().
  const next = phone();
  next.stored.set('velmora.gameSound', '0');
  await next.sounds.load();
  expect(next.sounds.isOn()).toBe(false);
});
