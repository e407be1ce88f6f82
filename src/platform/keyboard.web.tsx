import { ScrollView, View } from 'react-native';
import type { Keyboard, KeyboardPaddingProps, KeyboardScrollViewProps } from './keyboard.types';

/** A page has no keyboard on it: the browser makes room for its own and keeps the focused field in sight. */
export const keyboard: Keyboard = { isShown: () => false, follow: () => () => {} };

export function KeyboardScrollView({ gap: _gap, ...props }: KeyboardScrollViewProps) {
  return <ScrollView {...props} />;
}

export function KeyboardPadding({ clearance: _clearance, enabled: _enabled, ...props }: KeyboardPaddingProps) {
  return <View {...props} />;
}
