import { useEffect, useReducer } from 'react';
import { isInFront, onFrontChange } from '@/platform/background/foreground';

const EVERY = 30_000;
const LONGEST_TIMER = 2_147_000_000;
const clock = () => Date.now();

/**
 * Draws the calling view again every half minute and on each return to the app, and once just after the moment
 * `until`. Answers the time to draw for. Compute from that what depends on the clock: the compiler keeps what a view
 * computes until something that goes into it has changed, and would keep "just now" for ever.
 */
export function useTick(until?: number | null, enabled = true): number {
  'use no memo'; // or the first answer would be kept too
  const [, draw] = useReducer((count: number) => count + 1, 0);

  useEffect(() => {
    if (!enabled) return;
    const beat = setInterval(() => isInFront() && draw(), EVERY);
    const release = onFrontChange((inFront) => inFront && draw());
    return () => {
      clearInterval(beat);
      release();
    };
  }, [enabled]);

  useEffect(() => {
    if (!enabled || until == null) return;
    const wait = Math.min(Math.max(until - clock() + 250, 0), LONGEST_TIMER);
    const once = setTimeout(draw, wait);
    return () => clearTimeout(once);
  }, [enabled, until]);

  return clock();
}
