import { ScrollView, View } from 'react-native';
import type { KeepFocus, Keyboard, KeyboardPaddingProps, KeyboardScrollViewProps } from './keyboard.types';

const isField = (target: EventTarget | null) =>
  target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement;
/** Nobody types in a slider. */
const takesText = (target: EventTarget | null) => isField(target) && target.type !== 'range';

/** A page has no keyboard on it: the browser makes room for its own and keeps the focused field in sight. */
export const keyboard: Keyboard = {
  isShown: () => false,
  follow: () => () => {},
  onTyping(listener) {
    const tell = ({ target }: FocusEvent) => {
      if (takesText(target)) listener();
    };
    document.addEventListener('focusin', tell);
    return () => document.removeEventListener('focusin', tell);
  },
  onHeight: () => () => {},
};

export const keepFocus: KeepFocus = {
  onMouseDown(event) {
    if (!isField(event.target)) event.preventDefault();
  },
};

export function KeyboardScrollView({ gap: _gap, ...props }: KeyboardScrollViewProps) {
  return <ScrollView {...props} />;
}

export function KeyboardPadding({ clearance: _clearance, enabled: _enabled, ...props }: KeyboardPaddingProps) {
  return <View {...props} />;
}
