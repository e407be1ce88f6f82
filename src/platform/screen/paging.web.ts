import { useEffect, useRef } from 'react';
import { StyleSheet, type ViewStyle } from 'react-native';
import type { UsePaging } from './paging.types';

/** Longer than a page takes between two steps of a scroll. */
const STILL_MS = 80;

/** A browser never says that a swipe has ended: it has when the position stays the same. */
export const usePaging: UsePaging = (onRest) => {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  return {
    list: {
      style: styles.list,
      tabIndex: 0, // for the arrow keys
      onScroll({ nativeEvent }) {
        clearTimeout(timer.current);
        timer.current = setTimeout(onRest, STILL_MS, nativeEvent.contentOffset.x);
      },
    },
    page: styles.page,
  };
};

// `pagingEnabled` would also stop at the room that a list keeps for pages it hasn't drawn, and throw the reader back to
// the first one as soon as they are.
const styles = StyleSheet.create({
  list: { scrollSnapType: 'x mandatory' } as ViewStyle,
  page: { scrollSnapAlign: 'start', scrollSnapStop: 'always' } as ViewStyle,
});
