import type { ReactNode } from 'react';
import { Modal } from 'react-native';

type Props = {
  /** What a screen reader calls it. */
  title: string;
  onClose: () => void;
  children: ReactNode;
};

/** A clear window above everything, for a sheet that brings its own motion. */
export function Overlay({ title, onClose, children }: Props) {
  return (
    <Modal
      transparent
      accessibilityLabel={title}
      statusBarTranslucent
      navigationBarTranslucent
      animationType="none"
      onRequestClose={onClose}
    >
      {children}
    </Modal>
  );
}
