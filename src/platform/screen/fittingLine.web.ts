import { useLayoutEffect, useRef } from 'react';
import type { Text } from 'react-native';
import type { UseFittingLine } from './fittingLine.types';

/** Browsers don't shrink letters by themselves. */
export const useFittingLine: UseFittingLine = ({ lines = 1, least = 0 } = {}) => {
  const ref = useRef<Text>(null);
  useLayoutEffect(() => {
    const line = ref.current as unknown as HTMLElement | null;
    if (!line?.parentElement) return;
    const fit = () => (lines === 1 ? fitOne(line, least) : fitMore(line, least));
    fit();
    // Smaller letters change the room that is watched here. In the next frame, that doesn't count as a loop.
    const room = new ResizeObserver(() => requestAnimationFrame(fit));
    room.observe(line.parentElement);
    return () => room.disconnect();
  }); // each time, because the text may be another one
  return { ref, numberOfLines: lines };
};

function fitOne(line: HTMLElement, least: number) {
  line.style.zoom = '1';
  const { clientWidth, scrollWidth } = line;
  if (scrollWidth <= clientWidth) return;
  const fitting = clientWidth / (scrollWidth + 1); // both widths are rounded
  line.style.zoom = String(Math.max(least, fitting));
  // So is that of every letter: smaller ones may take a little more than their share.
  for (let zoom = fitting; line.scrollWidth > line.clientWidth && zoom > least; zoom -= 0.01) {
    line.style.zoom = String(Math.max(least, zoom));
  }
}

/** Where words wrap can't be told, only tried. */
function fitMore(line: HTMLElement, least: number) {
  const isCut = () => line.scrollHeight > line.clientHeight + 1;
  for (let zoom = 1; zoom === 1 || (isCut() && zoom >= least); zoom -= 0.05) line.style.zoom = String(zoom);
}
