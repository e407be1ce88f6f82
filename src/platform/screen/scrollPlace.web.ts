import type { ScrollViewProps } from 'react-native';
import type { FollowScroll } from './scrollPlace.types';

/** How long after a touch of the wheel, the bar or a key the page may still glide on by itself. */
const GLIDES_MS = 600;

/** A page doesn't say who moves it, but wheel, finger, scroll bar and keys tell of themselves right before. */
export const followScroll: FollowScroll = (onPlace) => {
  let movedAt = -Infinity;
  const moved = () => void (movedAt = performance.now());
  const hands = { onWheel: moved, onTouchMove: moved, onMouseDown: moved, onKeyDown: moved };
  return {
    props: {
      ...(hands as ScrollViewProps),
      onScroll({ nativeEvent }) {
        const byUser = performance.now() - movedAt < GLIDES_MS;
        if (byUser) moved();
        onPlace(nativeEvent, byUser);
      },
    },
    takeOver: () => void (movedAt = -Infinity),
  };
};
