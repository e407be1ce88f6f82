import type { NativeScrollEvent, ScrollViewProps } from 'react-native';

type Place = Pick<NativeScrollEvent, 'contentOffset' | 'contentSize' | 'layoutMeasurement'>;

type Heard = 'onScroll' | 'onScrollBeginDrag' | 'onScrollEndDrag' | 'onMomentumScrollBegin' | 'onMomentumScrollEnd';

/** Tells where a scroll view stands as it moves, and whether the person moves it. */
export type FollowScroll = (onPlace: (place: Place, byUser: boolean) => void) => {
  /** For the scroll view. */
  props: Pick<ScrollViewProps, Heard>;
  /** To be called before the app itself moves the scroll view. */
  takeOver(): void;
};
