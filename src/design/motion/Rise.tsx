import { type ReactNode, useEffect } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { type Curve, timing } from './animations';
import { useReduceMotion } from './reducedMotion';

/** After this many ms nothing is left to see, and whoever showed it removes it. */
export const RISE_MS = 2400;

/** 1 − (1 − x)², written as a Bézier curve. */
const easeOutQuad: Curve = [1 / 3, 2 / 3, 2 / 3, 1];

type Props = {
  children: ReactNode;
  left: number;
  rise?: number;
  /** How far to each side on the way. */
  sway?: number;
};

/** Floats up from the bottom of its parent and fades, once. */
export function Rise({ children, left, rise = 170, sway = 12 }: Props) {
  const isReduced = useReduceMotion();
  const t = useSharedValue(0);
  useEffect(() => t.set(timing(1, RISE_MS, easeOutQuad)), []);
  const rising = useAnimatedStyle(() => {
    const v = t.get();
    const opacity = Math.min(1, v / 0.12, Math.max(0, 1 - (v - 0.6) / 0.4));
    if (isReduced) return { opacity, transform: [] };
    return {
      opacity,
      transform: [
        { translateY: -rise * v },
        { translateX: Math.sin(2 * Math.PI * v) * sway },
        { scale: 0.6 + 0.5 * Math.min(1, 5 * v) },
      ],
    };
  });
  return (
    <Animated.View style={[styles.place, { left }, rising]} pointerEvents="none">
      {children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({ place: { position: 'absolute', bottom: 14 } });
