import { useEffect, useEffectEvent, useState } from 'react';
import type { LayoutChangeEvent, ScrollView } from 'react-native';
import { Gesture } from 'react-native-gesture-handler';
import {
  ReduceMotion,
  scrollTo,
  useAnimatedRef,
  useAnimatedStyle,
  useScrollOffset,
  useSharedValue,
  withSpring,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { springOf, springTo } from '@/design/motion/classic/springs';
import { useStill } from '@/design/motion/reducedMotion';
import { dragScrolls, dragSelects, dropPress, followTouches } from '@/platform/drag';
import { AT_END, overscrollStep, rubberBand, rubberBandInverse, scrollMax } from './rubberBand';

/** The stretch from which a release starts a refresh, in dp. */
export const REFRESH_AT = 72;

/** The stretch that is held while a refresh runs, in dp. */
export const REFRESH_HOLD = 52;

/** A quicker refresh would only flash, in ms. */
const SHORTEST_REFRESH = 600;

export type Phase = 'idle' | 'pull' | 'ready' | 'busy';

/** What a release would do, and the phase that says so. */
const NOTHING = 0;
const SPRING_BACK = 1;
const REFRESH = 2;
const phases: Phase[] = ['idle', 'pull', 'ready'];

/** Resolves when the refresh is over, whichever way. Whoever refreshes tells of what went wrong. */
async function settled(refresh: () => unknown) {
  const shortest = new Promise((resolve) => setTimeout(resolve, SHORTEST_REFRESH));
  try {
    await refresh();
  } catch {
    // The line goes all the same.
  }
  await shortest;
}

/** Never skipped: without motion there is no pull that could be let go. */
function settling(target: number) {
  'worklet';
  return withSpring(target, { ...springOf('settle'), reduceMotion: ReduceMotion.Never });
}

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
  /** How far the finger has pulled past an end: positive past the top, negative past the bottom. */
  const pull = useSharedValue(0);
  /** How far the content has moved for it. */
  const stretch = useSharedValue(0);
  /** The scroll offset at which the pull began. */
  const rest = useSharedValue(0);
  const armed = useSharedValue(NOTHING);
  const busy = useSharedValue(0);
  const isSelecting = useSharedValue(false);
  const [phase, setPhase] = useState<Phase>('idle');

  const newest = useEffectEvent(() => onRefresh?.());
  useEffect(() => {
    if (phase !== 'busy') return;
    void settled(newest).then(() => {
      busy.set(0);
      if (pull.get() === 0) stretch.set(springTo(0, 'settle')); // else a finger holds it, and lets it go
      setPhase('idle');
    });
  }, [phase]);

  function arm(level: number) {
    'worklet';
    if (!canRefresh || level === armed.get()) return;
    armed.set(level);
    scheduleOnRN(setPhase, phases[level] ?? 'idle');
  }

  function letGo() {
    'worklet';
    pull.set(0);
    if (busy.get()) return stretch.set(settling(REFRESH_HOLD));
    arm(NOTHING);
    if (stretch.get() !== 0) stretch.set(settling(0));
  }

  function end() {
    'worklet';
    if (armed.get() === REFRESH) {
      armed.set(NOTHING);
      busy.set(1);
      scheduleOnRN(setPhase, 'busy');
    }
    letGo();
  }

  function begin(distance: number) {
    'worklet';
    finger.set(distance);
    const max = scrollMax(contentHeight.get(), height.get());
    const isAtEnd = stretch.get() > 0 ? offset.get() <= AT_END : offset.get() >= max - AT_END;
    pull.set(isAtEnd ? rubberBandInverse(stretch.get(), height.get() || 1) : 0);
    rest.set(offset.get());
  }

  function move(distance: number) {
    'worklet';
    const dy = distance - finger.get();
    finger.set(distance);
    const size = height.get() || 1;
    const max = scrollMax(contentHeight.get(), height.get());
    const before = pull.get();
    let now = overscrollStep(before, dy, offset.get(), max, { top, bottom });
    if (before === 0) {
      if (now === 0) return;
      now += rubberBandInverse(stretch.get(), size); // it may still be on its way back
      rest.set(offset.get());
    }
    // Rows that come in below the last one stay out of sight until the finger lets go.
    const place = Math.min(rest.get(), max);
    if (now !== 0 && Math.abs(offset.get() - place) > AT_END) {
      if (!dragScrolls) return letGo(); // who scrolls by other means has the say
      scrollTo(ref, 0, place, false);
    }
    const moved = rubberBand(now, size);
    pull.set(now);
    stretch.set(moved);
    if (!busy.get()) arm(moved >= REFRESH_AT ? REFRESH : moved > 1 ? SPRING_BACK : NOTHING);
  }

  const native = Gesture.Native();
  const pan = Gesture.Pan()
    .enabled(on)
    .activeOffsetY([-6, 6])
    .failOffsetX([-24, 24])
    .simultaneousWithExternalGesture(native)
    .onBegin(({ absoluteX, absoluteY }) => {
      isSelecting.set(dragSelects(absoluteX, absoluteY));
    })
    .onStart(({ translationY }) => {
      if (!isSelecting.get()) begin(translationY);
    })
    .onUpdate(({ translationY }) => {
      if (!isSelecting.get()) move(translationY);
    })
    .onEnd(() => {
      if (isSelecting.get()) return;
      if (pull.get() !== 0) dropPress();
      end();
    });

  return {
    ref,
    gesture: { native, pan },
    /** For the view around it all. */
    touches: on ? followTouches({ begin, move, end }) : {},
    style: useAnimatedStyle(() => ({ transform: [{ translateY: stretch.get() }] })),
    on,
    phase,
    canRefresh,
    stretch,
    offset,
    onLayout: (event: LayoutChangeEvent) => height.set(event.nativeEvent.layout.height),
    onContentSizeChange: (_width: number, newHeight: number) => contentHeight.set(newHeight),
  };
}
