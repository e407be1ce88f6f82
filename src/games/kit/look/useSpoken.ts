import { useEffect } from 'react';
import { screenReader } from '@/platform/keys/screenReader';

/** Reads out what a game says now, once whenever that changes. */
export function useSpoken(words: string | null) {
  useEffect(() => {
    if (words) screenReader.announce(words);
  }, [words]);
}
