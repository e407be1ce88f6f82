/*
 * Draws a progress line whose fill is a strip as wide as its track, slid sideways by a transform
 * while the track clips what lies outside. The slide depends on the measured track width, so until
 * layout reports one a plain view with a percentage width takes its place.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { barOffset, fraction } from '@/design/motion/maths';
import { onLaidOut } from '@/design/motion/onLaidOut';
import { useTheme } from '@/design/theme/ThemeContext';
import { motion } from '@/design/tokens/motion';
import { control } from '@/design/tokens/sizes';
import { useShownShare } from './useShownShare';

type Props = {
  /** From 0 to 100. */
  pct: number;
  height?: number;
};

/** A thin line that fills as something gets done. */
export function Bar({ pct, height = control.barHeight }: Props) {
  const { c } = useTheme();
  // The value told to a screen reader comes from this share and not from the raw prop: a share of
  // 0.426 is read as 43.
  const share = fraction(pct, 100);
  // Zero stands for "not measured yet"; the animated strip is drawn only above it.
  const [width, setWidth] = useState(0);
  const shown = useShownShare(share, motion.grow);
  const place = useAnimatedStyle(() => ({ transform: [{ translateX: barOffset(width, shown.get()) }] }));
  // Half the height as radius makes the ends round: 6 high gives a radius of 3.
  const shape = { height, borderRadius: height / 2 };
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel="Progress"
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(100 * share)}
      onLayout={onLaidOut((track) => setWidth(track.width))}
      style={[styles.track, shape, { backgroundColor: c['bg.sunken'] }]}
    >
      {width > 0 ? (
        <Animated.View style={[shape, { backgroundColor: c.ink }, place]} />
      ) : (
        <View style={{ height, width: `${100 * share}%`, backgroundColor: c.ink }} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ track: { alignSelf: 'stretch', overflow: 'hidden' } });
