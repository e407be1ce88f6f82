import type { LayoutChangeEvent, LayoutRectangle } from 'react-native';

/**
 * Hands on where a view was laid out. A browser tells of everything on a covered screen that it is 0 by 0, but no size is
 * no news: taken for real, it would be a change now and another one on the return.
 */
export const onLaidOut =
  (tell: (layout: LayoutRectangle) => void) =>
  ({ nativeEvent: { layout } }: LayoutChangeEvent): void => {
    if (layout.width > 0 || layout.height > 0) tell(layout);
  };
