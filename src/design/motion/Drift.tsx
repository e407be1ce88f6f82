import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated from 'react-native-reanimated';
import { loops } from './motionTokens';
import { useAwake } from './useAwake';
import { easingFn, useMotion } from './useMotion';

const { amplitude: height, durations, curve: by } = loops.drift;

/** Up and to the side turn at different times, which one curve can't say, so the way is cut into pieces too short to see. */
const PIECES = 40;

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
  const drifting = {
    animationName: wayOf(amplitude, sway),
    animationDuration: duration,
    animationIterationCount: 'infinite',
    animationTimingFunction: 'linear',
    animationPlayState: isAwake && !paused ? 'running' : 'paused',
  } as const;
  return <Animated.View style={[style, plan.loops && drifting]}>{children}</Animated.View>;
}

/** Up and back, and meanwhile to one side, to the other one and back. */
function wayOf(amplitude: number, sway: number) {
  const ease = easingFn(by);
  const at = (share: number) => {
    const up = amplitude * ease(share < 0.5 ? 2 * share : 2 - 2 * share);
    const right =
      sway * (share < 0.25 ? ease(4 * share) : share < 0.75 ? 1 - 2 * ease(2 * share - 0.5) : ease(4 * share - 3) - 1);
    return { transform: [{ translateX: right }, { translateY: -up }] };
  };
  return Object.fromEntries(Array.from({ length: PIECES + 1 }, (_, i) => [`${(i / PIECES) * 100}%`, at(i / PIECES)]));
}

/** The duration for a place in a row, so that neighbours drift out of step. */
export function driftFor(index: number): number {
  return Math.trunc(index) % 2 === 0 ? durations[0] : durations[1];
}
