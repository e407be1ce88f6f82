import { useEffect } from 'react';
import { useAwake } from '@/design/motion/useAwake';
import { screenReader } from '@/platform/keys/screenReader';

/** Reads out what a game says now, once whenever that changes, and to those who come back to it from another screen. */
export function useSpoken(words: string | null) {
  const said = useAwake() ? words : null;
  useEffect(() => {
    if (said) screenReader.announce(said);
  }, [said]);
}
