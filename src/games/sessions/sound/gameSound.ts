import { createStore } from '@/store';
import type { GameSoundName } from '../model/gameSound';

// Games are silent until they have sounds.

/** The user's switch for the sounds of games, without that for all sounds. */
export const gameSound = createStore(true);

export const gameSoundOn = (): boolean => false;

export function setGameSound(on: boolean, _save = true): void {
  gameSound.set(on);
}

/** Plays an effect from its start. */
export function playGameSound(_name: GameSoundName, _volume = 1): void {}

/** Makes the players of all effects, so that the first one comes without delay. */
export function preloadGameSounds(): void {}

/** Turns the music down while a microphone is open; each `true` wants its `false`. */
export function quietForVoice(_on: boolean): void {}
