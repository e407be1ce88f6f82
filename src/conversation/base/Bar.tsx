/*
 * Draws a progress line whose fill is moved, not resized, once the track has been measured. The
 * percentage becomes a share from 0 to 1, an animated value follows that share, and the fill's
 * place is worked out from it and the track's width.
 */
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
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
  // Screen readers get this share, not the animated one: at 37 they hear 37 at once, while the
  // fill is still on its way.
  const share = fraction(pct, 100);
  // Stays 0 until the track is laid out; till then the fill takes its width in per cent.
  const width = useSharedValue(0);
  const shown = useShownShare(share, motion.grow);
  /** Slid in from the left, which keeps its end round, as soon as it is known how far. */
  const place = useAnimatedStyle(() => ({
    width: width.get() > 0 ? '100%' : `${100 * shown.get()}%`,
    transform: [{ translateX: barOffset(width.get(), shown.get()) }],
  }));
  const shape = { height, borderRadius: height / 2 };
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel="Progress"
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={Math.round(100 * share)}
      onLayout={onLaidOut((track) => width.set(track.width))}
      style={[styles.track, shape, { backgroundColor: c['bg.sunken'] }]}
    >
      <Animated.View style={[shape, { backgroundColor: c.ink }, place]} />
    </View>
  );
}

/**
 * `overflow` cuts off the part of the fill that stands left of the track.
 */
const styles = StyleSheet.create({ track: { alignSelf: 'stretch', overflow: 'hidden' } });
