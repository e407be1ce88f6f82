import { type ReactNode, useEffect } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { after, inSequence, timing } from './animations';
import { Arriving, arrival } from './arrival';
import { bubble, flash } from './motionTokens';
import { useMotion } from './useMotion';

type Props = {
  /** Arrived while the chat was open; see `useFreshIds`. */
  fresh?: boolean;
  /** The user's own stand on the right. */
  mine?: boolean;
  children: ReactNode;
  style?: StyleProp<ViewStyle>;
};

/** A message that grows out of its corner as it arrives. */
export function MessageIn({ fresh = true, mine = false, children, style }: Props) {
  const plan = useMotion();
  if (!fresh) return <View style={style}>{children}</View>;
  return (
    <Arriving
      by={plan.reduced ? null : arrival(bubble.rise * plan.rise, plan.fromScale, bubble.duration, 0)}
      style={[{ transformOrigin: mine ? 'bottom right' : 'bottom left' }, style]}
    >
      {children}
    </Arriving>
  );
}

type FlashProps = {
  /** A count of the flashes so far; each new one flashes. */
  run: number | null | undefined;
  color: string;
  radius?: number;
};

/** Lies over a message and lights up to point it out. */
export function MessageFlash({ run, color, radius = 0 }: FlashProps) {
  const light = useSharedValue(0);
  useEffect(() => {
    if (run) light.set(inSequence(timing(flash.peak, flash.inMs), after(flash.holdMs, timing(0, flash.outMs))));
  }, [run]);
  const shine = useAnimatedStyle(() => ({ opacity: light.get() }));
  return (
    <Animated.View
      style={[styles.over, { backgroundColor: color, borderRadius: radius }, shine]}
      pointerEvents="none"
    />
  );
}

const styles = StyleSheet.create({ over: { position: 'absolute', inset: 0 } });
