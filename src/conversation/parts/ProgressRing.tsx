/*
 * Draws two circles of the same geometry over each other: a whole one in the sunken colour, and
 * one with a single dash that an animated offset moves along the outline. The clamped share feeds
 * both the animation and the colour, and children sit in the middle because the drawing is taken
 * out of the layout.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { useAnimatedProps } from 'react-native-reanimated';
import Svg, { Circle } from 'react-native-svg';
import { fraction, ringGeometry, ringOffset } from '@/design/motion/maths';
import { useTheme } from '@/design/theme/ThemeContext';
import { motion } from '@/design/tokens/motion';
import { control } from '@/design/tokens/sizes';
import { useShownShare } from './useShownShare';

type Props = {
  done: number;
  total: number;
  size?: number;
  stroke?: number;
  label: string;
  /** Stands in the middle. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
};

const AnimatedCircle = Animated.createAnimatedComponent(Circle);

/** A ring that closes as something gets done. */
export function ProgressRing({ done, total, label, children, style, ...ring }: Props) {
  const { size = control.touchMin, stroke = control.ringStroke } = ring;
  const { c } = useTheme();
  // The stroke colour follows this value directly, so it turns gold in the render that completes
  // the share, whatever the arc shows by then.
  const share = fraction(done, total);
  const shown = useShownShare(share, motion.ring);
  const { r, circumference } = ringGeometry(size, stroke);
  // Reading the shared value inside the callback lets the arc move without rendering the component
  // again.
  const drawing = useAnimatedProps(() => ({
    strokeDashoffset: ringOffset(circumference, shown.get()),
    strokeOpacity: shown.get() > 0 ? 1 : 0, // the round ends of nothing would still be a dot
  }));
  const circle = { cx: size / 2, cy: size / 2, r, strokeWidth: stroke, fill: 'none' };
  // Math.max passes NaN on, so `|| 0` turns an unreadable total into 0. With a total of 5, a
  // `done` of 7 is told as 5 and one of -1 as 0.
  const most = Math.max(0, total) || 0;
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={label}
      aria-valuemin={0}
      aria-valuemax={most}
      aria-valuenow={Math.min(most, Math.max(0, done)) || 0}
      style={[styles.ring, { width: size, height: size }, style]}
    >
      <Svg width={size} height={size} aria-hidden style={[styles.drawing]}>
        <Circle {...circle} stroke={c['bg.sunken']} />
        <AnimatedCircle
          {...circle}
          stroke={share === 1 ? c.gold : c.ink}
          strokeLinecap="round"
          strokeDasharray={[circumference, circumference]}
          animatedProps={drawing}
        />
      </Svg>
      {children}
    </View>
  );
}

/**
 * An SVG circle's outline starts at three o'clock, hence the quarter turn back in `drawing`.
 */
const styles = StyleSheet.create({
  ring: { alignItems: 'center', justifyContent: 'center' },
  /** It begins at the top. */
  drawing: { position: 'absolute', transform: [{ rotate: '-90deg' }] },
});
