/*
 * Lays children out in a scroll view and tells each whether it is in or near the window, so that
 * motion in the others can rest. The scroll view reports its height and offset to one shared
 * `Sight`, and each part reports its own height. Every report notifies the listeners, upon which
 * each part works out its own answer and passes it down through `InSight`. Children stay mounted
 * all the while.
 */
import { Children, type ReactNode, useState } from 'react';
import { type ScrollViewProps, View } from 'react-native';
import { onLaidOut } from '@/design/motion/onLaidOut';
import { InSight } from '@/design/motion/useAwake';
import { FormScroll } from '@/design/scroll/FormScroll';
import { createListeners } from '@/listeners';
import { useStore } from '@/store';

/** What comes into sight moves a little earlier. */
const NEAR = 120;

type Sight = ReturnType<typeof createSight>;

/** Knows which parts of a page are in its window, or near. */
function createSight() {
  const listeners = createListeners();
  const heights: number[] = [];
  let [top, height] = [0, 0];
  return {
    subscribe: listeners.add,
    isNear(part: number): boolean {
      // A part starts where the heights before it add up to; those not measured yet count as zero.
      const start = heights.slice(0, part).reduce((sum, each) => sum + each, 0);
      // With parts of 3000 and a window of 800 scrolled to 3000, the first ends at 3000, past
      // 2880, and is near; the third starts at 6000, beyond 3920, and rests. Before any layout
      // everything is zero, so every part counts as near.
      return start < top + height + NEAR && start + (heights[part] ?? 0) > top - NEAR;
    },
    measure(part: number, partHeight: number) {
      heights[part] = partHeight;
      listeners.tell();
    },
    show(next: { top?: number; height?: number }) {
      // A scroll brings only `top` and a layout only `height`; the defaults keep the other as it
      // was. The outer brackets are needed, or the line would be read as a block.
      ({ top = top, height = height } = next);
      listeners.tell();
    },
  };
}

type Props = Pick<ScrollViewProps, 'contentContainerStyle'> & { children: ReactNode };

/** The children one below the other. What moves in them rests while they are scrolled out of sight. */
export function LongPage({ children, ...scroll }: Props) {
  // The function itself is passed, so it runs once per mount and the measured heights outlive
  // later renders.
  const [sight] = useState(createSight);
  return (
    <FormScroll
      {...scroll}
      showsVerticalScrollIndicator={false}
      onLayout={onLaidOut(({ height }) => sight.show({ height }))}
      onScroll={({ nativeEvent }) => sight.show({ top: nativeEvent.contentOffset.y })}
    >
      {Children.map(children, (part, index) => (
        <Part sight={sight} index={index}>
          {part}
        </Part>
      ))}
    </FormScroll>
  );
}

function Part({ sight, index, children }: { sight: Sight; index: number; children: ReactNode }) {
  const isNear = useStore({ subscribe: sight.subscribe, get: () => sight.isNear(index) });
  return (
    <InSight value={isNear}>
      <View onLayout={onLaidOut(({ height }) => sight.measure(index, height))}>{children}</View>
    </InSight>
  );
}
