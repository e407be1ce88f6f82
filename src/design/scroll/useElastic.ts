import { useEffect, useEffectEvent, useMemo, useState } from 'react';
import type { ScrollView } from 'react-native';
import { useAnimatedRef, useAnimatedStyle, useScrollOffset, useSharedValue } from 'react-native-reanimated';
import { report } from '@/backend/client/report';
import { springTo } from '@/design/motion/classic/springs';
import { onLaidOut } from '@/design/motion/onLaidOut';
import { useStill } from '@/design/motion/reducedMotion';
import { type Phase, pullGesture } from './pullGesture';

/** A quicker refresh would only flash, in ms. */
const SHORTEST_REFRESH = 600;

export type Elastic = ReturnType<typeof useElastic>;

type Options = {
  /** Whether this end stretches. */
  top?: boolean;
  bottom?: boolean;
};

/**
 * Lets a vertical scroll view stretch like a rubber band past its ends, and refresh when its top is pulled far enough.
 * `ElasticFrame` draws it.
 */
export function useElastic({ top = true, bottom = true }: Options = {}, onRefresh?: () => unknown) {
  const on = !useStill();
  const canRefresh = onRefresh !== undefined;
  const ref = useAnimatedRef<ScrollView>();
  const offset = useScrollOffset(ref);
  const contentHeight = useSharedValue(0);
  const height = useSharedValue(0);
  const finger = useSharedValue(0);
  const pull = useSharedValue(0);
  const stretch = useSharedValue(0);
  const rest = useSharedValue(0);
  const armed = useSharedValue(0);
  const busy = useSharedValue(0);
  const staying = useSharedValue(0);
  const [phase, setPhase] = useState<Phase>('idle');

  const refresh = useEffectEvent(() => onRefresh?.());
  useEffect(() => {
    if (phase !== 'busy') return;
    void settled(refresh).then(() => {
      busy.set(0);
      if (pull.get() === 0) stretch.set(springTo(0, 'settle')); // else a finger holds it, and lets it go
      setPhase('idle');
    });
  }, [phase]);

  const { gesture, touches } = useMemo(
    () =>
      pullGesture(
        { contentHeight, height, finger, pull, stretch, rest, armed, busy, staying },
        { ref, offset, on, top, bottom, canRefresh, setPhase },
      ),
    [on, top, bottom, canRefresh], // the compiler would build them anew with each phase of a pull
  );
  return {
    ref,
    gesture,
    /** For the view around it all. */
    touches,
    style: useAnimatedStyle(() => ({ transform: [{ translateY: stretch.get() }] })),
    on,
    phase,
    canRefresh,
    stretch,
    offset,
    onLayout: onLaidOut((layout) => height.set(layout.height)),
    onContentSizeChange: (_width: number, newHeight: number) => contentHeight.set(newHeight),
  };
}

/** Resolves when the refresh is over, whichever way. Whoever refreshes tells the user of what went wrong. */
async function settled(refresh: () => unknown) {
  const shortest = new Promise((resolve) => setTimeout(resolve, SHORTEST_REFRESH));
  try {
    await refresh();
  } catch (error) {
    report(error, 'list.refresh');
  }
  await shortest;
}
