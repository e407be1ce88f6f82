import { useEffect } from 'react';
import { loadNear } from '@/platform/nearScreens';

/** What is one press away from home. They are small, and hold what stands there while the rest of a screen loads. */
export const nearHome = ['thread/[id]', 'spark/[id]', 'person/[id]', 'glow', 'flare', 'dark', 'send'];

/** Loads the next screens once home shows its people, who would otherwise wait for them on a slow phone. */
export function useNearHome(isShown: boolean) {
  useEffect(() => {
    if (isShown) loadNear(...nearHome);
  }, [isShown]);
}
