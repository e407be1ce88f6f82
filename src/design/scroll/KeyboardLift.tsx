import { type ReactNode, useEffect, useState } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { keyboard, KeyboardPadding } from '@/platform/keyboard';

type Props = {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  /** How much of the keyboard's overlap is left out, in dp. */
  clearance?: number;
  enabled?: boolean;
};

/** A container whose content stays above the keyboard. Its parent begins at the top of the screen, or it falls short. */
export function KeyboardLift({ children, style, clearance = 0, enabled = true }: Props) {
  return (
    <KeyboardPadding style={[styles.fill, style]} clearance={clearance} enabled={enabled}>
      {children}
    </KeyboardPadding>
  );
}

export function useKeyboardShown(): boolean {
  const [isShown, setShown] = useState(keyboard.isShown);
  useEffect(() => keyboard.follow(setShown), []);
  return isShown;
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
