import { type ReactNode, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { cancelAnimation, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { roundAndRound, timing } from './animations';
import { curve, dur, loops } from './motionTokens';
import { useMotion } from './useMotion';

const { duration, from, to, scale, curve: by } = loops.breathe;

type Props = {
  size: number;
  /** A shadow of the palette. */
  glow: string;
  paused?: boolean;
  children?: ReactNode;
};

/** A square whose contents stand on a round glow that breathes. */
export function Breathe({ size, glow, paused = false, children }: Props) {
  const plan = useMotion();
  const isBreathing = plan.loops && !paused;
  const t = useSharedValue(0);
  useEffect(() => {
    if (!isBreathing) {
      t.set(timing(0, dur.fast));
      return;
    }
    t.set(roundAndRound(() => [1, 0].map((target) => timing(target, duration / 2, curve[by]))));
    return () => cancelAnimation(t);
  }, [isBreathing]);
  const breath = useAnimatedStyle(() => ({
    opacity: from + (to - from) * t.get(),
    transform: [{ scale: 1 + (scale - 1) * t.get() }],
  }));
  const disc = { borderRadius: size / 2, boxShadow: glow };
  return (
    <View style={[styles.box, { width: size, height: size }]}>
      {plan.loops && <Animated.View style={[styles.glow, disc, breath]} pointerEvents="none" aria-hidden />}
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  box: { alignItems: 'center', justifyContent: 'center' },
  glow: { position: 'absolute', inset: 0 },
});
