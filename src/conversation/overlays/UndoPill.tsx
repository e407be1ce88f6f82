/*
 * Draws a pill with a message and an Undo button whose ring runs empty while the offer lasts. The
 * ring keeps its own clock: it starts when the pill mounts and neither withdraws the offer nor
 * calls `onUndo`. Whoever mounts the pill must take it away after the same `motion.undoHold`, and
 * mount a fresh one for a new offer, or the ring shows the wrong time.
 */
import { useEffect } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import Animated, { useAnimatedProps, useSharedValue } from 'react-native-reanimated';
import Svg, { Circle } from 'react-native-svg';
import { timing } from '@/design/motion/animations';
import { Arriving } from '@/design/motion/arrival';
import { useStill } from '@/design/motion/reducedMotion';
import { useTheme } from '@/design/theme/ThemeContext';
import { motion } from '@/design/tokens/motion';
import { control, radius, space } from '@/design/tokens/sizes';
import { Text } from '@/design/type/Text';
import { toastArrival } from './toastArrival';

type Props = { message: string; onUndo: () => void };

/** Says what was done, with a button that takes it back and a ring that shows for how long yet. */
export function UndoPill({ message, onUndo }: Props) {
  const { c } = useTheme();
  const still = useStill();
  return (
    <Arriving by={still ? null : toastArrival} fadeMs={still ? undefined : motion.crossfade}>
      <View style={[styles.pill, { backgroundColor: c.ink }]}>
        <Text variant="meta" color={c['ink.on']} role="alert" aria-live="polite">
          {message}
        </Text>
        <Pressable
          role="button"
          accessibilityLabel={`Undo. ${message}`}
          hitSlop={control.hitSlop}
          onPress={onUndo}
          style={styles.undo}
        >
          <Text variant="label" color={c['ink.on']}>
            Undo
          </Text>
          <TimeLeft color={c['ink.on']} track={c['ink.on.muted']} />
        </Pressable>
      </View>
    </Arriving>
  );
}

const SIZE = 18;
/**
 * Radius 8 plus half the stroke of 2 makes 9, half of SIZE, so the ring touches the edge of its
 * box without being cut.
 */
const RING = { cx: SIZE / 2, cy: SIZE / 2, r: 8, strokeWidth: 2, fill: 'none' };
/**
 * The circumference, about 50.3. As dash and as gap it makes one dash that goes round exactly
 * once.
 */
const LENGTH = 2 * Math.PI * RING.r;
/**
 * Made once out here, since a component created during a render would be a new type each time and
 * remount.
 */
const MovingCircle = Animated.createAnimatedComponent(Circle);

function TimeLeft({ color, track }: { color: string; track: string }) {
  const gone = useSharedValue(0);
  // The curve [0, 0, 1, 1] is a straight line, so half an empty ring means half the time.
  useEffect(() => gone.set(timing(1, motion.undoHold, [0, 0, 1, 1])), [gone]);
  // At 0 the dash covers the ring; at 1 it is shifted by its whole length and nothing is left to
  // see.
  const emptied = useAnimatedProps(() => ({ strokeDashoffset: LENGTH * gone.get() }));
  return (
    <View aria-hidden style={styles.ring}>
      <Svg width={SIZE} height={SIZE}>
        <Circle {...RING} stroke={track} strokeOpacity={0.35} />
        <MovingCircle
          {...RING}
          stroke={color}
          strokeLinecap="round"
          strokeDasharray={[LENGTH, LENGTH]}
          animatedProps={emptied}
        />
      </Svg>
    </View>
  );
}

/**
 * SVG starts a circle at three o'clock; the quarter turn back on `ring` puts that start at the
 * top.
 */
const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[7],
    paddingLeft: space[9],
    paddingRight: space[7],
    borderRadius: radius.full,
  },
  undo: { flexDirection: 'row', alignItems: 'center', gap: space[4], minHeight: control.touchMin },
  ring: { transform: [{ rotate: '-90deg' }] },
});
