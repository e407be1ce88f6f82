/*
 * Animations for a finished game: a pop, a flash for the pieces of the winning line, and a bar
 * struck through them. Each keeps one shared value, which an effect sets going and an animated
 * style turns into opacity and scale. With reduced motion the value goes straight to its resting
 * state. Flash and strike share no state and keep in step through `WIN_MOTION` alone, so they must
 * be started together.
 */
import { type ReactNode, useEffect } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { type Curve, after, inSequence, springing, timing } from '@/design/motion/animations';
import { useStill } from '@/design/motion/reducedMotion';
import { ownColours } from '@/platform/screen/ownColours';

/** In ms, but for the count of flashes; `flash` is half of one. The strike begins `strikeDelay` before they end. */
export const WIN_MOTION = { flash: 260, flashes: 3, strikeDelay: 420, strike: 380 };

/**
 * Three flashes of two 260 ms halves last 1560 ms; less 420 the strike starts at 1140 ms and,
 * taking 380, ends at 1520, just before the last flash does.
 */
const STRIKE_AFTER = WIN_MOTION.flash * 2 * WIN_MOTION.flashes - WIN_MOTION.strikeDelay;

/** Fast, then slower and slower. */
const easeOutCubic: Curve = [1 / 3, 1, 2 / 3, 1];

/** Springs in, once. */
export function WinPop({ children }: { children: ReactNode }) {
  const still = useStill();
  const progress = useSharedValue(still ? 1 : 0);
  useEffect(() => progress.set(still ? 1 : springing(1, { damping: 7, stiffness: 160, mass: 0.8 })), [still]);
  const popping = useAnimatedStyle(() => {
    // Opacity is full once `k` reaches 0.625 and is capped there, while the scale runs on from 0.4
    // to 1 and may pass 1 as the spring overshoots.
    const k = progress.get();
    return { opacity: Math.min(1, 1.6 * k), transform: [{ scale: 0.4 + 0.6 * k }] };
  });
  return <Animated.View style={popping}>{children}</Animated.View>;
}

/**
 * Even halves fade to 0.25 and odd ones return to 1, so the sequence ends at full opacity.
 */
const flashing = () =>
  inSequence(
    ...Array.from({ length: 2 * WIN_MOTION.flashes }, (_, half) => timing(half % 2 ? 1 : 0.25, WIN_MOTION.flash)),
  );

type FlashProps = { on: boolean; style?: StyleProp<ViewStyle>; children: ReactNode };

/** Flashes a piece of the winning line. */
export function WinFlash({ on, style, children }: FlashProps) {
  const still = useStill();
  const level = useSharedValue(1);
  useEffect(() => level.set(on && !still ? flashing() : 1), [on, still]);
  const flash = useAnimatedStyle(() => {
    // The scale mirrors the fade: at 0.25 a piece stands at 1.09, and at 1 it is back to its own
    // size.
    const now = level.get();
    return { opacity: now, transform: [{ scale: on ? 1 + (1 - now) * 0.12 : 1 }] };
  }, [on]);
  return <Animated.View style={[style, flash]}>{children}</Animated.View>;
}

type Point = { x: number; y: number };
type StrikeProps = { from: Point; to: Point; color: string; thickness?: number };

/** Draws a bar from one point to another and a little beyond, once. Another line wants another strike. */
export function WinStrike({ from, to, color, thickness = 8 }: StrikeProps) {
  const still = useStill();
  const drawn = useSharedValue(still ? 1 : 0);
  useEffect(() => drawn.set(still ? 1 : after(STRIKE_AFTER, timing(1, WIN_MOTION.strike, easeOutCubic))), [still]);
  const drawing = useAnimatedStyle(() => ({
    opacity: drawn.get() > 0 ? 1 : 0, // or its glow would show before it
    transform: [{ scaleX: Math.max(0.001, drawn.get()) }],
  }));
  // The box is centred on the midpoint of the two points because it turns about its own centre.
  // From (0, 0) to (100, 0) with thickness 8 it is 116 long, with left at -8 and top at -4, so it
  // passes each point by one thickness. The bar inside grows from its left end, which the rotation
  // puts at `from`.
  const [dx, dy] = [to.x - from.x, to.y - from.y];
  const length = Math.hypot(dx, dy) + 2 * thickness;
  const place = {
    left: (from.x + to.x - length) / 2,
    top: (from.y + to.y - thickness) / 2,
    width: length,
    height: thickness,
    transform: [{ rotate: `${Math.atan2(dy, dx)}rad` }],
  };
  const bar = { borderRadius: thickness / 2, backgroundColor: color, boxShadow: `0px 0px 12px ${color}` };
  return (
    <View aria-hidden importantForAccessibility="no-hide-descendants" style={[styles.strike, place]}>
      <Animated.View style={[styles.bar, bar, ownColours, drawing]} />
    </View>
  );
}

const styles = StyleSheet.create({
  strike: { position: 'absolute', pointerEvents: 'none' },
  bar: { flex: 1, transformOrigin: 'left' },
});
