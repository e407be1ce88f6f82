import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

/** A few words that say what was done, and for five seconds take it back. `place` is where their strip stands. */
export function useUndoToast(_place: StyleProp<ViewStyle>): {
  toast: ReactNode;
  show: (message: string, undo: () => void) => void;
} {
  return { toast: null, show() {} };
}
