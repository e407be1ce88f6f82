/*
 * Draws two kinds of ring around a face: one cut into segments, and one that closes as a progress
 * grows. Both use the same circle, inks and box, and both are turned a quarter back because SVG
 * starts a circle's line at three o'clock. They lie outside the layout, so the face stays centred
 * with or without them.
 */
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedProps } from 'react-native-reanimated';
import Svg, { Circle } from 'react-native-svg';
import { useShownShare } from '@/conversation/base/useShownShare';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { motion } from '@/design/tokens/motion';
import { ringSegments } from './board';

export const BUBBLE = 64;
/**
 * Half of the line falls outside the radius: 29 + 1.25 = 30.25, which stays within the 32 from the
 * centre to the edge, so nothing is clipped.
 */
const R = 29;
/**
 * This is the widest gap. With 40 segments each share of the ring is about 4.6, and `ringSegments`
 * lowers the gap to about 2.3.
 */
const GAP = 5;
const ROUND = 2 * Math.PI * R;

const circle = { cx: BUBBLE / 2, cy: BUBBLE / 2, r: R, fill: 'none' };

const useRingInk = () => {
  const { accent, muted, theme } = useDev2();
  return { lit: theme === 'light' ? accent.text : accent.base, muted };
};

/** A segment for each moment, lit while it is new. */
export function MomentRing({ lit }: { lit: readonly boolean[] }) {
  const ink = useRingInk();
  return (
    <Svg width={BUBBLE} height={BUBBLE} aria-hidden style={[styles.ring]}>
      {ringSegments(lit.length, R, GAP).map(({ length, rest, offset }, index) => (
        <Circle
          key={offset}
          {...circle}
          stroke={lit[index] ? ink.lit : ink.muted}
          strokeWidth={lit[index] ? 2.5 : 2}
          strokeLinecap="round"
          strokeDasharray={[length, rest]}
          strokeDashoffset={offset}
        />
      ))}
    </Svg>
  );
}

/**
 * Made once, outside the components: a new component type on each render would remount the circle.
 */
const AnimatedCircle = Animated.createAnimatedComponent(Circle);

/** Closes while the user's own moment is sent. */
export function SendingRing({ progress }: { progress: number }) {
  const ink = useRingInk();
  // The floor of 0.02 leaves a short arc to see while the progress is still zero.
  const shown = useShownShare(Math.max(0.02, progress), motion.ring);
  // The one dash is as long as the whole ring, and the offset hides a part of it. At a share of
  // 0.25 the offset is about 137 of 182, which leaves a quarter drawn.
  const drawing = useAnimatedProps(() => ({ strokeDashoffset: ROUND * (1 - shown.get()) }));
  return (
    <Svg width={BUBBLE} height={BUBBLE} aria-hidden style={[styles.ring]}>
      <Circle {...circle} stroke={ink.muted} strokeWidth={2} />
      <AnimatedCircle
        {...circle}
        stroke={ink.lit}
        strokeWidth={2.5}
        strokeLinecap="round"
        strokeDasharray={[ROUND, ROUND]}
        animatedProps={drawing}
      />
    </Svg>
  );
}

const styles = StyleSheet.create({
  /** It begins at the top. */
  ring: { position: 'absolute', transform: [{ rotate: '-90deg' }] },
});
