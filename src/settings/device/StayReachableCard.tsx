/*
 * Lays the `StayReachable` content in a raised card at the foot of the screen and lets it arrive
 * with a motion. The outer layer fills the screen only to place the card, and the bottom inset
 * keeps the card clear of the system's own bar. `onClose` is handed on, so whoever shows the card
 * decides what closing means.
 */
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { type Arrival, Arriving } from '@/design/motion/arrival';
import { useStill } from '@/design/motion/reducedMotion';
import { useTheme } from '@/design/theme/ThemeContext';
import { motion } from '@/design/tokens/motion';
import { shadowFor } from '@/design/tokens/shadows';
import { control, radius, space } from '@/design/tokens/sizes';
import { StayReachable } from './StayReachable';

/**
 * The scale starts at its final 1, so the card only fades in and rises.
 */
const risen: Arrival = {
  fromOpacity: 0,
  fromScale: 1,
  rise: motion.toastRise,
  duration: motion.sheet,
  delay: 0,
  curve: motion.easeOut,
};

/** Lies over the foot of whatever screen shows. */
export function StayReachableCard({ onClose }: { onClose: () => void }) {
  const { c } = useTheme();
  // When motion is reduced, `risen` is left out and no crossfade time is given.
  const still = useStill();
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={[styles.layer, { paddingBottom: bottom + space[8] }]}>
      <Arriving by={still ? null : risen} fadeMs={still ? undefined : motion.crossfade}>
        <View
          role="alert"
          style={[styles.card, shadowFor('card'), { backgroundColor: c['bg.raised'], borderColor: c.rule }]}
        >
          <StayReachable onClose={onClose} />
        </View>
      </Arriving>
    </View>
  );
}

/**
 * With `box-none` the layer itself takes no touches, so the screen around the card can still be
 * used. The card still gets its own.
 */
const styles = StyleSheet.create({
  layer: {
    ...StyleSheet.absoluteFill,
    justifyContent: 'flex-end',
    paddingHorizontal: space.gutter,
    pointerEvents: 'box-none',
  },
  card: { gap: space[7], padding: space[9], borderWidth: control.hairline, borderRadius: radius.lg },
});
