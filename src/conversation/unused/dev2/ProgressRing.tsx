/*
 * Turns `done` of `total` into a share, passes that through `useShownShare`, and draws the result
 * as an arc around the children. The outer view tells screen readers the plain amounts instead of
 * the share.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { fraction } from '@/design/motion/maths';
import { useTheme } from '@/design/theme/ThemeContext';
import { motion } from '@/design/tokens/motion';
import { control } from '@/design/tokens/sizes';
import { RingArc } from '@/ui/parts/RingArc';
import { within } from '@/within';
import { useShownShare } from '../../base/useShownShare';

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

/** A ring that closes as something gets done. */
export function ProgressRing({ done, total, label, children, style, ...ring }: Props) {
  const { size = control.touchMin, stroke = control.ringStroke } = ring;
  const { c } = useTheme();
  // The colour goes by this share and not by `shown`, so the ring is gold in the very render in
  // which the share is 1.
  const share = fraction(done, total);
  const shown = useShownShare(share, motion.ring);
  // A negative total becomes 0, and so does NaN, which `Math.max` alone would let through.
  const most = Math.max(0, total) || 0;
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={label}
      aria-valuemin={0}
      aria-valuemax={most}
      aria-valuenow={within(done, 0, most) || 0}
      style={[styles.ring, { width: size, height: size }, style]}
    >
      <RingArc shown={shown} size={size} stroke={stroke} colour={share === 1 ? c.gold : c.ink} track={c['bg.sunken']} />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  ring: { alignItems: 'center', justifyContent: 'center' },
});
