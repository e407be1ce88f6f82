import { useEffect, useEffectEvent, useState } from 'react';
import { useTurnedOn } from '@/design/motion/useTurnedOn';

/** How long a finger stays until its press repeats, and the time between two repeats, in ms. */
const HELD_MS = 350;
const BEAT_MS = 80;

/** What a pressable takes to act once for a press, and over and over for as long as it is held. */
export function useHeldPress(act: () => void, disabled: boolean) {
  const [isHeld, setHeld] = useState(false);
  const repeat = useEffectEvent(act);
  useEffect(() => {
    if (!isHeld) return;
    const beat = setInterval(() => repeat(), BEAT_MS);
    return () => clearInterval(beat);
  }, [isHeld]);
  const release = () => setHeld(false);
  useTurnedOn(disabled, release); // a button that its own press disables hears nothing of the finger going up
  return {
    onPress: act,
    delayLongPress: HELD_MS,
    onLongPress() {
      act();
      setHeld(true);
    },
    onPressOut: release,
  };
}
