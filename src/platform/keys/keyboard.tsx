import type { Ref } from 'react';
import { TextInput } from 'react-native';
import {
  KeyboardAvoidingView,
  KeyboardAwareScrollView,
  type KeyboardAwareScrollViewRef,
  KeyboardController,
  KeyboardEvents,
  useReanimatedKeyboardAnimation,
} from 'react-native-keyboard-controller';
import { useDerivedValue } from 'react-native-reanimated';
import type {
  GoOnTyping,
  KeepFocus,
  Keyboard,
  KeyboardPaddingProps,
  KeyboardScrollViewProps,
  UseKeyboardRoom,
} from './keyboard.types';

export const keyboard: Keyboard = {
  isShown: () => KeyboardController.isVisible(),
  comesWithin: 600,
  follow(listener) {
    const shown = KeyboardEvents.addListener('keyboardWillShow', () => listener(true));
    const hidden = KeyboardEvents.addListener('keyboardWillHide', () => listener(false));
    return () => {
      shown.remove();
      hidden.remove();
    };
  },
  onTyping(listener) {
    const shown = KeyboardEvents.addListener('keyboardWillShow', () => listener());
    return () => shown.remove();
  },
  onHeight(listener) {
    const shown = KeyboardEvents.addListener('keyboardDidShow', ({ height }) => listener(height));
    return () => shown.remove();
  },
  field: () => TextInput.State.currentlyFocusedInput(),
};

export const keepFocus: KeepFocus = {};

/** On a phone, the field still has the focus after such a press. */
export const goOnTyping: GoOnTyping = () => {};

/** A scroll view that keeps the focused field above the keyboard. */
export function KeyboardScrollView({ gap, ref, ...props }: KeyboardScrollViewProps) {
  // In its other mode a clipping view stands around the scroll view, and gestures meant for the one go to the other.
  return (
    <KeyboardAwareScrollView {...props} ref={ref as Ref<KeyboardAwareScrollViewRef>} mode="layout" bottomOffset={gap} />
  );
}

/** A view that leaves its bottom to the keyboard. Its own `paddingBottom` never counts. */
export function KeyboardPadding({ clearance, ...props }: KeyboardPaddingProps) {
  return <KeyboardAvoidingView {...props} behavior="padding" keyboardVerticalOffset={-clearance} />;
}

export const useKeyboardRoom: UseKeyboardRoom = (clearance) => {
  const { height, progress } = useReanimatedKeyboardAnimation(); // the height is counted upwards, below 0
  return useDerivedValue(() => Math.max(0, -height.value - clearance * progress.value));
};
