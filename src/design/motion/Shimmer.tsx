import { useState } from 'react';
import { type DimensionValue, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { radius as radii } from '@/design/tokens/dev2Scales';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { loops } from './motionTokens';
import { onLaidOut } from './onLaidOut';
import { useLoop } from './useLoop';
import { useMotion } from './useMotion';

const { duration, span, stops, curve } = loops.shimmer;

type Props = { width?: DimensionValue; height: DimensionValue; radius?: number; style?: StyleProp<ViewStyle> };

/** Stands where something is still loading, with a light that sweeps across. */
export function Shimmer({ width = '100%', height, radius = radii.tile, style }: Props) {
  const plan = useMotion();
  const { tile, over } = useDev2();
  const [measured, setMeasured] = useState(0);
  const block = { width, height, borderRadius: radius, backgroundColor: tile };
  return (
    <View
      style={[styles.block, block, style]}
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel="Loading"
      onLayout={onLaidOut((layout) => setMeasured(layout.width))}
    >
      {plan.loops && measured > 0 && <Sweep width={measured} light={over(0.08)} clear={over(0)} />}
    </View>
  );
}

function Sweep({ width, light, clear }: { width: number; light: string; clear: string }) {
  const t = useLoop({ duration, by: curve });
  const sweeping = useAnimatedStyle(() => ({ transform: [{ translateX: (1 - span) * width * (1 - t.get()) }] }));
  const [from, peak, to] = stops.map((stop) => `${stop * 100}%`);
  const band = backgroundImage(`linear-gradient(90deg, ${clear} ${from}, ${light} ${peak}, ${clear} ${to})`);
  return <Animated.View style={[styles.band, { width: span * width }, band, sweeping]} pointerEvents="none" />;
}

const styles = StyleSheet.create({
  block: { overflow: 'hidden' },
  band: { position: 'absolute', top: 0, bottom: 0, left: 0 },
});
