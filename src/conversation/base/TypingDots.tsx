/*
 * Shows activity as a row of three dots that share one loop length and differ only in their delay.
 * Each dot turns its own loop's position into an opacity and a lift, and stands still at full
 * strength where loops are off.
 */
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { easeOutFn } from '@/design/motion/classic/springs';
import { phaseDelay } from '@/design/motion/maths';
import { useLoop } from '@/design/motion/useLoop';
import { useMotion } from '@/design/motion/useMotion';
import { motion } from '@/design/tokens/motion';
import { control } from '@/design/tokens/sizes';

type Props = {
  color: string;
  /** Of a dot. */
  size?: number;
};

/** Three dots that bob one after the other while something is on its way. */
export function TypingDots({ color, size = control.dot }: Props) {
  // The row is two dots high: a centred dot has half its size free above it, which is just how far
  // it rises.
  return (
    <View aria-hidden style={[styles.row, { height: 2 * size }]}>
      {[0, 1, 2].map((place) => (
        <Dot key={place} color={color} size={size} delay={phaseDelay(place, 6, motion.dots)} />
      ))}
    </View>
  );
}

function Dot({ color, size, delay }: { color: string; size: number; delay: number }) {
  const { loops } = useMotion();
  const cycle = useLoop({ duration: motion.dots, by: 'linear', delay });
  const bobbing = useAnimatedStyle(() => {
    if (!loops) return { opacity: 1, transform: [{ translateY: 0 }] };
    const quarters = 4 * cycle.get(); // up in the first, down in the second, then at rest
    const level = quarters < 1 ? easeOutFn(quarters) : 1 - easeOutFn(Math.min(1, quarters - 1));
    // With a size of 6, level 1 gives opacity 1 and a lift of 3; level 0 gives 0.35 and no lift.
    return { opacity: 0.35 + 0.65 * level, transform: [{ translateY: (-level * size) / 2 }] };
  });
  return (
    <Animated.View style={[{ width: size, height: size, borderRadius: size / 2, backgroundColor: color }, bobbing]} />
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', alignItems: 'center', gap: 4 } });
