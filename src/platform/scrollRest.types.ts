import type { ScrollViewProps } from 'react-native';

/** Tells where a scroll view has come to rest after the user moved it, from its left edge. For the scroll view. */
export type UseScrollRest = (
  onRest: (offset: number) => void,
) => Pick<ScrollViewProps, 'onScroll' | 'onMomentumScrollEnd'>;
