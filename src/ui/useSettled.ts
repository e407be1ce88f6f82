import { useEffect, useState } from 'react';

/** The second press of two quick ones comes within this time. */
const SECOND_PRESS_MS = 300;

/**
 * False at first, and again whenever the screen comes back to the front. Until then a control that lies where the last
 * screen had its button takes no press: it was meant for that one.
 */
export function useSettled(isInFront = true): boolean {
  const [isSettled, settle] = useState(false);
  useEffect(() => {
    if (!isInFront) return;
    const timer = setTimeout(settle, SECOND_PRESS_MS, true);
    return () => {
      clearTimeout(timer);
      settle(false);
    };
  }, [isInFront]);
  return isSettled;
}
