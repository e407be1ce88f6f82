import { useEffect, useEffectEvent, useRef } from 'react';
import { useFocused } from '@/design/motion/useAwake';
import { screenReader } from '@/platform/keys/screenReader';

/** Two screens may show the same thing, and the second hears of it when the user comes back to it. */
let lastTold = '';

/**
 * Reads out what has happened: `words` are null until it has, and undefined while that isn't known. What was so when the
 * screen opened is no news.
 */
export function useNews(words: string | null | undefined) {
  const isFocused = useFocused();
  const last = useRef<string | null>(undefined);
  const tell = useEffectEvent((news: string) => {
    if (!isFocused || news === lastTold) return;
    lastTold = news;
    screenReader.announce(news);
  });
  useEffect(() => {
    if (words === undefined) return;
    if (words && last.current === null) tell(words);
    if (!words && last.current === lastTold) lastTold = ''; // it is over, and can happen again
    last.current = words;
  }, [words]);
}
