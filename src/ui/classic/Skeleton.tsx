/*
 * Draws grey blocks in place of content that is loading, and puts them together as a row, a page
 * and a thread of messages. A block first measures itself, and only then sends a light across, as
 * the light's path depends on the width in points. The blocks are hidden from screen readers, so
 * the page and the thread announce the loading on their outer View.
 */
import { useState } from 'react';
import { type DimensionValue, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { Easing, useAnimatedStyle } from 'react-native-reanimated';
import { onLaidOut } from '@/design/motion/onLaidOut';
import { useStill } from '@/design/motion/reducedMotion';
import { useLoop } from '@/design/motion/useLoop';
import { useTheme } from '@/design/theme/ThemeContext';
import { alpha } from '@/design/tokens/colourMaths';
import { motion } from '@/design/tokens/motion';
import { radius, space } from '@/design/tokens/sizes';
import { backgroundImage } from '@/platform/pictures/backgroundImage';

type Props = { width?: DimensionValue; height?: number; round?: number; style?: StyleProp<ViewStyle> };

/** Stands where something is still loading, with a soft light that crosses it. */
export function Skeleton({ width = '100%', height = 14, round = radius.sm, style }: Props) {
  const { c } = useTheme();
  const still = useStill();
  // 0 means not laid out yet, and no light is drawn until then. The measured width is also the
  // light's key, so a block that changes its width gets a new light with a path that fits. With
  // reduced motion there is no light at all.
  const [measured, setMeasured] = useState(0);
  return (
    <View
      aria-hidden
      onLayout={onLaidOut((layout) => setMeasured(layout.width))}
      style={[styles.block, { width, height, borderRadius: round, backgroundColor: c.rule }, style]}
    >
      {!still && measured > 0 && <Light key={measured} width={measured} />}
    </View>
  );
}

/**
 * The loop itself runs evenly; this curve makes the light start and end its crossing gently.
 */
const ease = Easing.inOut(Easing.quad);

/** Goes from just before the block's left edge to just behind its right one. */
function Light({ width }: { width: number }) {
  const { c } = useTheme();
  const t = useLoop({ duration: motion.shimmer, by: 'linear' });
  // The light is as wide as the block, so a shift by one width takes it just out of sight. For a
  // width of 200, t at 0, 0.25, 0.5 and 1 gives -200, -150, 0 and 200.
  const crossing = useAnimatedStyle(() => ({ transform: [{ translateX: (2 * ease(t.get()) - 1) * width }] }));
  // Both are the page's colour at different strengths, so the band fades out at its edges without
  // a change of hue.
  const [clear, light] = [alpha(c['bg.page'], 0), alpha(c['bg.page'], 0.6)];
  const band = backgroundImage(`linear-gradient(90deg, ${clear}, ${light}, ${clear})`);
  return <Animated.View style={[StyleSheet.absoluteFill, band, crossing]} />;
}

/** A row of a list. The list says that it is loading. */
export function SkeletonRow() {
  return (
    <View style={styles.row}>
      <Skeleton width={36} height={36} round={radius.md} />
      <View style={styles.lines}>
        <Skeleton width="45%" height={13} />
        <Skeleton width="70%" height={11} />
      </View>
    </View>
  );
}

/** A page; the label says what is loading. */
export function SkeletonPage({ label, lines = 4 }: { label: string; lines?: number }) {
  // Widths take turns, 88% for even places and 72% for odd ones, to look like lines of text. With
  // lines at 0 the two heading bars remain.
  return (
    <View accessible accessibilityRole="progressbar" accessibilityLabel={label} style={styles.page}>
      <Skeleton width="60%" height={26} />
      <Skeleton width="35%" height={12} />
      {Array.from({ length: lines }, (_, i) => (
        <Skeleton key={i} width={i % 2 === 0 ? '88%' : '72%'} height={16} />
      ))}
    </View>
  );
}

/**
 * The widths serve as keys too, so no two may be the same.
 */
const bubbles = [
  { width: '58%', alignSelf: 'flex-start' },
  { width: '44%', alignSelf: 'flex-end' },
  { width: '66%', alignSelf: 'flex-start' },
  { width: '36%', alignSelf: 'flex-end' },
] as const;

export function SkeletonThread() {
  return (
    <View accessible accessibilityRole="progressbar" accessibilityLabel="Loading messages" style={styles.page}>
      {bubbles.map(({ width, alignSelf }) => (
        <Skeleton key={width} width={width} height={40} round={radius.lg} style={{ alignSelf }} />
      ))}
    </View>
  );
}

/**
 * The block has to clip, or the light would show beside it at both ends of its path.
 */
const styles = StyleSheet.create({
  block: { overflow: 'hidden' },
  row: { flexDirection: 'row', alignItems: 'center', gap: space[7], paddingVertical: space[5] },
  lines: { flex: 1, gap: space[3] },
  page: { gap: space[8] },
});
