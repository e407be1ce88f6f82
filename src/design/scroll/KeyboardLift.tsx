import { createContext, type ReactNode, use, useEffect, useState } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';
import { keyboard, KeyboardPadding, useKeyboardRoom } from '@/platform/keys/keyboard';

type Props = {
  children?: ReactNode;
  /** A `paddingBottom` here would be lost. It belongs to a view inside. */
  style?: StyleProp<ViewStyle>;
  /** How much of the keyboard's overlap is left out, in dp: what the content keeps free at its foot anyway. */
  clearance?: number;
  enabled?: boolean;
};

/** A container whose content stays above the keyboard. Its parent begins at the top of the screen, or it falls short. */
export function KeyboardLift({ children, style, clearance = 0, enabled = true }: Props) {
  const room = useKeyboardRoom(clearance);
  return (
    <LiftContext value={enabled ? room : null}>
      <KeyboardPadding style={[styles.fill, style]} clearance={clearance} enabled={enabled}>
        {children}
      </KeyboardPadding>
    </LiftContext>
  );
}

const LiftContext = createContext<SharedValue<number> | null>(null);

/** How high the `KeyboardLift` around holds its content now, for what shares the keyboard's place. None without one. */
export const useLift = () => use(LiftContext);

export function useKeyboardShown(): boolean {
  const [isShown, setShown] = useState(keyboard.isShown);
  useEffect(() => {
    // A screen that opens with a field in use may listen only when the keyboard has set out.
    const releases = [keyboard.follow(setShown), keyboard.onHeight(() => setShown(true))];
    return () => releases.forEach((release) => release());
  }, []);
  return isShown;
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
