import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { Easing, ReduceMotion, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { useReduceMotion } from '@/design/motion/reducedMotion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { ink } from './inks';

type Fill = {
  /** The story plays: the current bar fills by itself within `durationMs`. */
  running?: boolean;
  durationMs?: number;
  /** How much of the current bar is filled while it doesn't, from 0 to 1. */
  nowPart?: number;
};

type Props = Fill & {
  count: number;
  index: number;
  /** How strong the empty bars are, from 0 to 1. */
  track?: number;
};

/** How far a story has come. Moving on is the screen's own work. */
export function StoryBars({ count, index, track = 0.35, ...fill }: Props) {
  return (
    <View accessible accessibilityRole="progressbar" accessibilityLabel={`${index + 1} of ${count}`} style={styles.row}>
      {Array.from({ length: count }, (_, at) => (
        <Bar key={at} state={at < index ? 'full' : at > index ? 'empty' : 'now'} track={track} {...fill} />
      ))}
    </View>
  );
}

type BarProps = Fill & { state: 'full' | 'now' | 'empty'; track: number };

function Bar({ state, track, running = false, durationMs = 0, nowPart = 0.55 }: BarProps) {
  const palette = useDev2();
  const isStill = useReduceMotion();
  const atRest = { full: 1, now: nowPart, empty: 0 }[state];
  const value = useSharedValue(atRest);
  useEffect(() => {
    const grows = state === 'now' && running && !isStill && durationMs > 0;
    value.set(grows ? 0 : atRest); // also ends a growth that is under way
    if (grows)
      value.set(withTiming(1, { duration: durationMs, easing: Easing.linear, reduceMotion: ReduceMotion.Never }));
  }, [state, running, isStill, durationMs, nowPart]);
  const filled = useAnimatedStyle(() => ({ width: `${100 * value.get()}%` }));
  return (
    <View style={[styles.bar, { backgroundColor: palette.over(track) }]}>
      <Animated.View style={[styles.fill, { backgroundColor: ink(palette) }, filled]} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 4 },
  bar: { flex: 1, height: 3, borderRadius: 2, overflow: 'hidden' },
  fill: { height: '100%', borderRadius: 2 },
});
