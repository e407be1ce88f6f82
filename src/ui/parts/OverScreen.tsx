import type { ReactNode } from 'react';
import { Modal } from 'react-native';
import { useStill } from '@/design/motion/reducedMotion';

type Props = {
  /** What a screen reader calls it. */
  label?: string;
  visible?: boolean;
  /** Off where what stands in it arrives by itself. */
  fades?: boolean;
  /** Called by the phone's own way back. */
  onClose: () => void;
  children: ReactNode;
};

/** Lies over everything, the system's bars included. */
export function OverScreen({ label, visible = true, fades = true, onClose, children }: Props) {
  const still = useStill();
  return (
    <Modal
      visible={visible}
      transparent
      accessibilityLabel={label}
      statusBarTranslucent
      navigationBarTranslucent
      animationType={fades && !still ? 'fade' : 'none'}
      onRequestClose={onClose}
    >
      {children}
    </Modal>
  );
}
