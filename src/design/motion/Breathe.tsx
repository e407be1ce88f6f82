import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { cssCurve } from './animations';
import { curve, dur, loops } from './motionTokens';
import { useAwake } from './useAwake';
import { useMotion } from './useMotion';

const { duration, from, to, scale, curve: by } = loops.breathe;

const BREATH = {
  animationName: { from: { opacity: from, transform: [{ scale: 1 }] }, to: { opacity: to, transform: [{ scale }] } },
  animationDuration: duration / 2,
  animationDirection: 'alternate',
  animationIterationCount: 'infinite',
  animationTimingFunction: cssCurve(curve[by]),
} as const;

type Props = {
  size: number;
  /** A shadow of the palette. */
  glow: string;
  paused?: boolean;
  children?: ReactNode;
};

/** A square whose contents stand on a round glow that breathes. A paused one fades where it is. */
export function Breathe({ size, glow, paused = false, children }: Props) {
  const plan = useMotion();
  const isAwake = useAwake();
  const disc = { borderRadius: size / 2, boxShadow: glow };
  const breath = { ...BREATH, animationPlayState: isAwake && !paused ? 'running' : 'paused' } as const;
  const fade = { opacity: paused ? 0 : 1, transitionProperty: 'opacity', transitionDuration: dur.fast } as const;
  return (
    <View style={[styles.box, { width: size, height: size }]}>
      {plan.loops && (
        <Animated.View style={[styles.glow, fade]} pointerEvents="none" aria-hidden>
          <Animated.View style={[styles.glow, disc, breath]} />
        </Animated.View>
      )}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { alignItems: 'center', justifyContent: 'center' },
  glow: { position: 'absolute', inset: 0 },
});
