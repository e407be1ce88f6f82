import { useEffect } from 'react';
import { loadNear } from '@/platform/screen/nearScreens';

/**
 * Loads the screens that are one press away, once what is in front has been drawn: on a slow phone whoever presses would
 * otherwise look at an empty page.
 */
export function useNear(screens: readonly string[], isDrawn = true) {
  useEffect(() => {
    if (isDrawn) loadNear(...screens);
  }, [isDrawn]);
}
