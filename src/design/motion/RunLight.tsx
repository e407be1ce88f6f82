import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { loops } from './motionTokens';
import { useLoop } from './useLoop';
import { useMotion } from './useMotion';

const { duration, fadeIn, fadeOut, size, glow } = loops.run;

type Props = { length: number; colour: string; delay?: number };

/** A light that runs along the line it is put into, from its start and over this length. */
export function RunLight({ length, colour, delay }: Props) {
  const plan = useMotion();
  const t = useLoop({ duration, by: 'linear', delay });
  const running = useAnimatedStyle(() => ({
    opacity: Math.min(1, t.get() / fadeIn, (1 - t.get()) / (1 - fadeOut)),
    transform: [{ translateX: t.get() * length }],
  }));
  if (!plan.loops) return null;
  const light = { backgroundColor: colour, boxShadow: `0 0 ${glow}px 2px ${colour}` };
  return <Animated.View style={[styles.dot, light, running]} pointerEvents="none" aria-hidden />;
}

const styles = StyleSheet.create({
  dot: {
    position: 'absolute',
    left: -size / 2,
    top: '50%',
    marginTop: -size / 2,
    width: size,
    height: size,
    borderRadius: size / 2,
  },
});
