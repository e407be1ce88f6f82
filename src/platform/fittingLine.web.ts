import { useLayoutEffect, useRef } from 'react';
import type { Text } from 'react-native';
import type { UseFittingLine } from './fittingLine.types';

/** Browsers don't shrink letters by themselves. */
export const useFittingLine: UseFittingLine = () => {
  const ref = useRef<Text>(null);
  useLayoutEffect(() => {
    const line = ref.current as unknown as HTMLElement | null;
    if (!line?.parentElement) return;
    fit(line);
    // Smaller letters make the room lower. Between two frames nobody watches it.
    const room = new ResizeObserver(() => requestAnimationFrame(() => fit(line)));
    room.observe(line.parentElement);
    return () => room.disconnect();
  }); // each time, because the text may be another one
  return { ref, numberOfLines: 1 };
};

function fit(line: HTMLElement) {
  line.style.zoom = '1';
  const { clientWidth, scrollWidth } = line;
  if (scrollWidth > clientWidth) line.style.zoom = String(clientWidth / (scrollWidth + 1)); // both come rounded
}
