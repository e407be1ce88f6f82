import { type RefObject, useLayoutEffect, useRef } from 'react';
import type { ScrollView, View } from 'react-native';

/**
 * Keeps a view where the user sees it while what stands above it on the page grows or shrinks. Hand it over right before
 * the change.
 */
export function useHeldPlace(scroll: RefObject<ScrollView | null>): (view: View | null) => void {
  const held = useRef<{ view: View; top: number } | null>(null);

  useLayoutEffect(() => {
    if (!held.current) return;
    const { view, top } = held.current;
    held.current = null;
    const moved = view.getBoundingClientRect().top - top;
    const offset = scroll.current?.getNativeScrollRef()?.scrollTop ?? 0;
    if (moved !== 0) scroll.current?.scrollTo({ y: offset + moved, animated: false });
  });

  return (view) => {
    held.current = view && { view, top: view.getBoundingClientRect().top };
  };
}
