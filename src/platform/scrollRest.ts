/*
 * Passes on the horizontal offset at which a swipe's momentum ends.
 */
import type { UseScrollRest } from './scrollRest.types';

export const useScrollRest: UseScrollRest = (onRest) => ({
  onMomentumScrollEnd: ({ nativeEvent }) => onRest(nativeEvent.contentOffset.x),
});
