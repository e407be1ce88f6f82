import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

/** A few words that float over a screen for a moment. `place` is where their strip stands. */
export function useToast(_place: StyleProp<ViewStyle>): { toast: ReactNode; show: (message: string) => void } {
  return { toast: null, show() {} };
}
