import { useEffect } from 'react';
import { type SharedValue, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { motion } from '@/design/tokens/motion';
import { AnsweringPressable, type PressableProps } from '../AnsweringPressable';
import { useStill } from '../reducedMotion';
import { usePopScale } from './feedback';
import { springTo } from './springs';

/** A style that shrinks its view a little while a finger is on it. */
export function usePressScale(isEnabled = true, pop?: SharedValue<number>) {
  const isAnswering = !useStill() && isEnabled;
  const scale = useSharedValue(1);
  const style = useAnimatedStyle(() => ({ transform: [{ scale: scale.get() * (pop?.get() ?? 1) }] }));
  useEffect(() => {
    if (!isAnswering) scale.set(1); // a button that its own press disables hears nothing of the finger going up
  }, [isAnswering]);
  if (!isAnswering) return { style };
  return {
    style,
    onPressIn: () => scale.set(springTo(motion.pressScale, 'press')),
    onPressOut: () => scale.set(springTo(1, 'release')),
  };
}

/** A pressable that shrinks a little while it is pressed. */
export function PressScale(props: PressableProps) {
  const answer = usePressScale(!props.disabled && !props.busy, usePopScale(props.popOn));
  return <AnsweringPressable {...props} answer={answer} />;
}
