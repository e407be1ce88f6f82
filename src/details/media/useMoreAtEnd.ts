import { useState } from 'react';
import type { ScrollViewProps } from 'react-native';

/** Fills any phone's screen, with pictures too. */
const STEP = 30;
/** How far from the end the next ones are drawn, in dp. */
const AHEAD = 800;

/** How much of a long list is drawn, which grows as its reader comes near the end. */
export function useMoreAtEnd(total: number): { shown: number; onScroll: ScrollViewProps['onScroll'] } {
  const [shown, setShown] = useState(STEP);
  return {
    shown,
    onScroll({ nativeEvent: { contentOffset, contentSize, layoutMeasurement } }) {
      const left = contentSize.height - contentOffset.y - layoutMeasurement.height;
      if (left < AHEAD && shown < total) setShown(shown + STEP);
    },
  };
}
