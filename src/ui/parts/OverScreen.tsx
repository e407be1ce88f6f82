import { type ReactNode, useEffect, useLayoutEffect, useState } from 'react';
import { Modal } from 'react-native';
import { useStill } from '@/design/motion/reducedMotion';
import { useFocused } from '@/design/motion/useAwake';
import { Reach } from '@/platform/reach';
import { holdRestart } from '@/restartHold';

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

/** Lies over everything, the system's bars included, while its screen is in front. */
export function OverScreen({ label, visible = true, fades = true, onClose, children }: Props) {
  const still = useStill();
  // A window of its own, which a screen that is hidden would leave in sight.
  const [isInSight, setIsInSight] = useState(true);
  useLayoutEffect(() => {
    setIsInSight(true); // oxlint-disable-line react-hooks/set-state-in-effect -- the screen shows again
    return () => setIsInSight(false);
  }, []);
  const isFocused = useFocused(); // a call that comes in is over it
  const isOpen = visible && isInSight && isFocused;
  useEffect(() => (isOpen ? holdRestart() : undefined), [isOpen]); // what was chosen or written there is kept nowhere
  return (
    <Modal
      visible={isOpen}
      transparent
      accessibilityLabel={label}
      statusBarTranslucent
      navigationBarTranslucent
      animationType={fades && !still ? 'fade' : 'none'}
      onRequestClose={onClose}
    >
      <Reach isInFront>{children}</Reach>
    </Modal>
  );
}
