import { useEffect, useRef } from 'react';
import type { UseScrollRest } from './scrollRest.types';

/** Longer than a page takes between two steps of a scroll. */
const STILL_MS = 80;

/** A page never says that a swipe has ended: it has when the place stays. */
export const useScrollRest: UseScrollRest = (onRest) => {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  return {
    onScroll({ nativeEvent }) {
      clearTimeout(timer.current);
      timer.current = setTimeout(onRest, STILL_MS, nativeEvent.contentOffset.x);
    },
  };
};
