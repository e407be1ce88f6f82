import { soundsOn } from '@/backend/push/sounds';
import { createAudioPlayer, setAudioMode } from '@/platform/sound/audio';
import { isInFront, onFrontChange } from '@/platform/background/foreground';
import { storage } from '@/platform/kept/storage';
import { createGameSounds } from './gameSounds';
import { MUSIC, SOUND_FILES } from './soundFiles';

/** One for the whole app: a phone has room for few players. */
export const gameSounds = createGameSounds({
  createAudioPlayer,
  setAudioMode,
  files: SOUND_FILES,
  music: MUSIC,
  soundsOn,
  read: storage.read,
  write: storage.write,
  foreground: { isInFront, onFrontChange },
});

export const gameSoundOn = gameSounds.isOn;

/** `save` keeps the choice on the phone. */
export const setGameSound = gameSounds.set;

/** Plays an effect from its start. */
export const playGameSound = gameSounds.play;

/** Makes the players of all effects, so that the first one comes without delay. */
export const preloadGameSounds = gameSounds.preload;

/** Turns the music down while a microphone is open; each `true` wants its `false`. */
export const quietForVoice = gameSounds.quiet;

/** Plays the music again that something else has paused, if there should be any. */
export const goOnWithMusic = gameSounds.goOn;
