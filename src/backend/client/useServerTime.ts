import { useEffect, useReducer } from 'react';
import { serverNow } from './serverClock';

/** The backend's time. While it runs, the calling view is drawn again every second. */
export function useServerTime(isRunning: boolean): number {
  'use no memo'; // or the first answer would be kept
  const [, draw] = useReducer((count: number) => count + 1, 0);
  useEffect(() => {
    if (!isRunning) return;
    const beat = setInterval(draw, 1000);
    return () => clearInterval(beat);
  }, [isRunning]);
  return serverNow();
}
