import type { ReactNode } from 'react';
import { Modal, Pressable, StyleSheet } from 'react-native';
import { useStill } from '@/design/motion/reducedMotion';
import { useTheme } from '@/design/theme/ThemeContext';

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
  const still = useStill();
  return (
    <Modal
      transparent
      accessibilityLabel={label}
      statusBarTranslucent
      navigationBarTranslucent
      animationType={still ? 'none' : 'fade'}
      onRequestClose={onClose}
    >
      <Pressable
        role="button"
        accessibilityLabel="Close"
        accessibilityHint={closeHint}
        onPress={onClose}
        style={[StyleSheet.absoluteFill, styles.scrim, { backgroundColor: c.scrim }]}
      />
      {children}
    </Modal>
  );
}

const styles = StyleSheet.create({
  scrim: { outlineStyle: 'solid', outlineWidth: 0 }, // a browser gives it the focus first, and would frame the screen
});
