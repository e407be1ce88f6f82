import { useContext, useEffect, useState } from 'react';
import { CallContext } from '@/calls/CallContext';
import { useFocused } from '@/design/motion/useAwake';
import { useStore } from '@/store';
import type { SoundCue } from '../model/gameSound';
import { useCallOn } from '../voice/callOn';
import { gameSounds, playGameSound, quietForVoice, setGameSound } from './gameSound';

/** The switch for the sounds of games. */
export function useGameSound() {
  useEffect(() => void gameSounds.load(), []);
  return { gameSound: useStore(gameSounds.isWanted), setGameSound };
}

/** Music while the screen has the focus, and hardly any while the user plays during a call. */
export function useGameMusic(): void {
  const isFocused = useFocused();
  useEffect(() => {
    if (isFocused) return gameSounds.enter();
  }, [isFocused]);
  const isCalling = useCallOn(useContext(CallContext));
  useEffect(() => {
    if (!isCalling) return;
    quietForVoice(true);
    return () => quietForVoice(false);
  }, [isCalling]);
}

function createCuePlayer() {
  const waiting = new Set<ReturnType<typeof setTimeout>>();
  return {
    play(cues: readonly SoundCue[]) {
      for (const { sound, at } of cues) {
        if (at <= 0) playGameSound(sound);
        else waiting.add(setTimeout(() => playGameSound(sound), at));
      }
    },
    stop: () => waiting.forEach(clearTimeout),
  };
}

/** Plays planned sounds; those still to come go with the screen. */
export function useCuePlayer(): (cues: readonly SoundCue[]) => void {
  const [player] = useState(createCuePlayer);
  useEffect(() => player.stop, [player]);
  return player.play;
}
