import type { ComponentProps } from 'react';
import { Pressable, type StyleProp, type ViewStyle } from 'react-native';
import Animated from 'react-native-reanimated';
import { enterKey } from '@/platform/keys/enterKey';
import { spaceKey } from '@/platform/keys/spaceKey';

const AnimatedPressable = Animated.createAnimatedComponent(Pressable);

export type PressableProps = Omit<ComponentProps<typeof Pressable>, 'style'> & {
  style?: StyleProp<ViewStyle>;
  /** While its action runs it refuses presses. Unlike when disabled, it stays in reach of keyboards and screen readers. */
  busy?: boolean;
  /** Pops when this turns true. */
  popOn?: boolean;
};

type Answer = { style: ComponentProps<typeof AnimatedPressable>['style']; onPressIn?(): void; onPressOut?(): void };

/** A pressable that shows how it answers the finger, whatever else its owner does with the press. */
export function AnsweringPressable({
  answer,
  style,
  onPressIn,
  onPressOut,
  busy,
  popOn: _popOn, // the answer has it
  ...rest
}: PressableProps & { answer: Answer }) {
  return (
    <AnimatedPressable
      {...(rest.accessibilityRole === 'link' ? enterKey : spaceKey)}
      aria-busy={busy}
      {...rest}
      {...(busy && { onPress: undefined, onLongPress: undefined })}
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
