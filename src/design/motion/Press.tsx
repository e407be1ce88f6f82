import { StyleSheet } from 'react-native';
import { type SharedValue, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { AnsweringPressable, type PressableProps } from './AnsweringPressable';
import { timing } from './animations';
import { curve, press } from './motionTokens';
import { usePopValue } from './pops';
import { travel, useMotion } from './useMotion';
import { useTurnedOn } from './useTurnedOn';

/** How something answers a finger: it dims, and shrinks a little unless motion is reduced. */
export function usePress(isEnabled = true, baseOpacity = 1, pop?: SharedValue<number>) {
  const plan = useMotion();
  const pressed = useSharedValue(0);
  const { pressOpacity, pressScale } = plan;
  const style = useAnimatedStyle(() => {
    const p = pressed.get();
    return {
      opacity: baseOpacity * (1 - (1 - pressOpacity) * p),
      transform: [{ scale: (1 - (1 - pressScale) * p) * (pop?.get() ?? 1) }],
    };
  });
  const release = () => pressed.set(plan.travel ? travel(0, 'press', plan) : timing(0, press.inMs));
  useTurnedOn(!isEnabled, release); // a button that its own press disables hears nothing of the finger going up
  if (!isEnabled) return { style };
  return { style, onPressIn: () => pressed.set(timing(1, press.inMs, curve.settle)), onPressOut: release };
}

/** A pressable that answers the finger. */
export function Press(props: PressableProps) {
  const { style, disabled, busy, popOn = false } = props;
  const { opacity } = StyleSheet.flatten(style) ?? {};
  const pop = usePopValue(popOn);
  const answer = usePress(!disabled && !busy, typeof opacity === 'number' ? opacity : 1, pop);
  return <AnsweringPressable {...props} answer={answer} />;
}
