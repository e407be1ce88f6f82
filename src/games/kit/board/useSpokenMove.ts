import { useEffect, useEffectEvent, useRef } from 'react';
import { screenReader } from '@/platform/keys/screenReader';

/** Reads out what somebody else did on a board, as `said` words it from how it was before. Whose turn it is, the screen says. */
export function useSpokenMove(board: readonly number[], said: (before: readonly number[]) => string | null) {
  const last = useRef(board);
  const now = board.join();
  const tell = useEffectEvent(() => {
    const words = last.current.join() === now ? null : said(last.current);
    last.current = board;
    if (words) screenReader.announce(words);
  });
  useEffect(() => tell(), [now]);
}
