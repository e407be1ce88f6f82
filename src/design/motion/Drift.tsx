import { type ReactNode, useEffect } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated, { cancelAnimation, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { roundAndRound, timing } from './animations';
import { curve, loops } from './motionTokens';
import { useAwake } from './useAwake';
import { useMotion } from './useMotion';

const { amplitude: height, durations, curve: by } = loops.drift;

type Props = {
  duration?: number;
  /** How far up; a negative one begins downwards. */
  amplitude?: number;
  /** How far to each side; a negative one begins to the left. */
  sway?: number;
  /** Stays where it is. */
  paused?: boolean;
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
};

/** Floats up and down, over and over. */
export function Drift({
  duration = durations[0],
  amplitude = height,
  sway = 0,
  paused = false,
  children,
  style,
}: Props) {
  const plan = useMotion();
  const isAwake = useAwake();
  const x = useSharedValue(0);
  const y = useSharedValue(0);
  useEffect(() => {
    if (!plan.loops) {
      x.set(0);
      y.set(0);
    } else if (isAwake && !paused) {
      const to = (target: number, share: number) => timing(target, duration * share, curve[by]);
      y.set(roundAndRound(() => [to(-amplitude, 0.5), to(0, 0.5)]));
      if (sway !== 0) x.set(roundAndRound(() => [to(sway, 0.25), to(-sway, 0.5), to(0, 0.25)]));
    }
    return () => {
      cancelAnimation(x);
      cancelAnimation(y);
    };
  }, [plan, isAwake, paused, duration, amplitude, sway]);
  const drifting = useAnimatedStyle(() => ({ transform: [{ translateX: x.get() }, { translateY: y.get() }] }));
  return <Animated.View style={[style, drifting]}>{children}</Animated.View>;
}

/** The duration for a place in a row, so that neighbours drift out of step. */
export function driftFor(index: number): number {
  return Math.trunc(index) % 2 === 0 ? durations[0] : durations[1];
}
