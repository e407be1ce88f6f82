import { useEffect, useReducer } from 'react';
import { resendWait } from '../signInRules';

const clock = () => Date.now();

/** Whole seconds before another code may be asked for, read off the clock: time in the background counts. */
export function useResendWait(sentAt: number | null): number {
  'use no memo'; // or the first answer would be kept
  const [, draw] = useReducer((count: number) => count + 1, 0);
  const wait = resendWait(sentAt, clock());
  const isWaiting = wait > 0;
  useEffect(() => {
    if (!isWaiting) return;
    const beat = setInterval(draw, 1000);
    return () => clearInterval(beat);
  }, [isWaiting]);
  return wait;
}
