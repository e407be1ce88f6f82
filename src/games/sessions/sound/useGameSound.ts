import { useStore } from '@/store';
import type { SoundCue } from '../model/gameSound';
import { gameSound, setGameSound } from './gameSound';

/** The switch for the sounds of games. */
export const useGameSound = () => ({ gameSound: useStore(gameSound), setGameSound });

/** Music while the screen has the focus. */
export function useGameMusic(): void {}

const silently = (_cues: readonly SoundCue[]) => {};

/** Plays planned sounds; those still to come go with the screen. */
export const useCuePlayer = (): ((cues: readonly SoundCue[]) => void) => silently;
