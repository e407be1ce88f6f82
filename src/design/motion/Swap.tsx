import { type ReactNode, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { timing } from './animations';
import { curve, swap } from './motionTokens';
import { useMotion } from './useMotion';

type Props = { on: boolean; off: ReactNode; onGlyph: ReactNode };

/** Two glyphs in one place, one fading into the other. The place is as large as `off`. */
export function Swap({ on, off, onGlyph }: Props) {
  const { travel } = useMotion();
  const target = on ? 1 : 0;
  const t = useSharedValue(target);
  useEffect(() => t.set(timing(target, swap.duration, curve.settle)), [target]);
  const from = travel ? swap.fromScale : 1;
  const offStyle = useAnimatedStyle(() => ({
    opacity: 1 - t.get(),
    transform: [{ scale: 1 - (1 - from) * t.get() }],
  }));
  const onStyle = useAnimatedStyle(() => ({
    opacity: t.get(),
    transform: [{ scale: from + (1 - from) * t.get() }],
  }));
  return (
    <View>
      <Animated.View style={offStyle} aria-hidden={on}>
        {off}
      </Animated.View>
      <Animated.View style={[styles.over, onStyle]} aria-hidden={!on} pointerEvents="none">
        {onGlyph}
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  over: { position: 'absolute', inset: 0, alignItems: 'center', justifyContent: 'center' },
});
