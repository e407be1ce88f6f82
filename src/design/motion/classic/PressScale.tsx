import { type ComponentProps, useEffect } from 'react';
import { Pressable, type StyleProp, type ViewStyle } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { motion } from '@/design/tokens/motion';
import { spaceKey } from '@/platform/spaceKey';
import { useStill } from '../reducedMotion';
import { springTo } from './springs';

const AnimatedPressable = Animated.createAnimatedComponent(Pressable);

/** A style that shrinks its view a little while a finger is on it. */
export function usePressScale(isEnabled = true) {
  const isAnswering = !useStill() && isEnabled;
  const scale = useSharedValue(1);
  const style = useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));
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

export type PressScaleProps = Omit<ComponentProps<typeof Pressable>, 'style'> & {
  style?: StyleProp<ViewStyle>;
  /** While its action runs it refuses presses. Unlike when disabled, it stays in reach of keyboards and screen readers. */
  busy?: boolean;
};

/** A pressable that shrinks a little while it is pressed. */
export function PressScale({ style, onPressIn, onPressOut, disabled, busy, ...rest }: PressScaleProps) {
  const answer = usePressScale(!disabled && !busy);
  return (
    <AnimatedPressable
      {...spaceKey}
      aria-busy={busy}
      {...rest}
      {...(busy && { onPress: undefined, onLongPress: undefined })}
      disabled={disabled}
      onPressIn={(event) => {
        answer.onPressIn?.();
        onPressIn?.(event);
      }}
      onPressOut={(event) => {
        answer.onPressOut?.();
        onPressOut?.(event);
      }}
      style={[style, answer.style]}
    />
  );
}
