import type { ReactNode } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { noRing } from '@/ui/parts/noRing';
import { OverScreen } from '@/ui/parts/OverScreen';

type Props = {
  label: string;
  /** What a screen reader says of closing it. */
  closeHint?: string;
  onClose: () => void;
  children: ReactNode;
};

/** Holds something over the dimmed screen. A press beside it closes it. */
export function Overlay({ label, closeHint, onClose, children }: Props) {
  const { c } = useTheme();
  return (
    <OverScreen label={label} onClose={onClose}>
      <Pressable
        role="button"
        accessibilityLabel="Close"
        accessibilityHint={closeHint}
        onPress={onClose}
        style={[StyleSheet.absoluteFill, styles.scrim, { backgroundColor: c.scrim }]}
      />
      {children}
    </OverScreen>
  );
}

const styles = StyleSheet.create({
  scrim: noRing, // a browser gives it the focus first, and would frame the screen
});
