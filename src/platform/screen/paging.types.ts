import type { ScrollViewProps, ViewStyle } from 'react-native';

type Paging = {
  list: Pick<ScrollViewProps, 'pagingEnabled' | 'onScroll' | 'onMomentumScrollEnd' | 'style' | 'tabIndex'>;
  page: ViewStyle;
};

/**
 * Makes a horizontal list rest at one page after the other, and tells where it has come to rest, from its left edge.
 * `list` is for the list, `page` the style of each page.
 */
export type UsePaging = (onRest: (offset: number) => void) => Paging;
