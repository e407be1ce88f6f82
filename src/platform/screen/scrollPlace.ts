/*
 * Counts a movement as the person's while a drag or its glide lasts.
 */
import type { FollowScroll } from './scrollPlace.types';

export const followScroll: FollowScroll = (onPlace) => {
  let byUser = false;
  return {
    props: {
      onScroll: ({ nativeEvent }) => onPlace(nativeEvent, byUser),
      onScrollBeginDrag: () => void (byUser = true),
      onScrollEndDrag({ nativeEvent }) {
        onPlace(nativeEvent, byUser);
        byUser = false;
      },
      // The end of the drag has cleared the flag, so the glide after it sets it again.
      onMomentumScrollBegin: () => void (byUser = true),
      onMomentumScrollEnd({ nativeEvent }) {
        onPlace(nativeEvent, true);
        byUser = false;
      },
    },
    takeOver() {}, // the phone itself tells whose move it is
  };
};
