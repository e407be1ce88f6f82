import { type ReactNode, useEffect, useLayoutEffect, useState } from 'react';
import { Modal } from 'react-native';
import { useStill } from '@/design/motion/reducedMotion';
import { useFocused } from '@/design/motion/useAwake';
import { Reach } from '@/platform/keys/reach';
import { holdRestart } from '@/restartHold';
import { Shield } from './Shield';

type Props = {
  /** What a screen reader calls it. */
  label?: string;
  visible?: boolean;
  /** Also over screens in front of its own. Other windows make room for these, as for a call that comes in. */
  everywhere?: boolean;
  /** Off where what stands in it arrives by itself. */
  fades?: boolean;
  /** Called by the phone's own way back. */
  onClose: () => void;
  children: ReactNode;
};

/** Lies over its screen and the system's bars. */
export function OverScreen({ label, visible = true, everywhere = false, fades = true, onClose, children }: Props) {
  const still = useStill();
  // A window of its own, which a screen that is hidden would leave in sight.
  const [isInSight, setIsInSight] = useState(true);
  useLayoutEffect(() => {
    setIsInSight(true); // oxlint-disable-line react-hooks/set-state-in-effect -- the screen shows again
    return () => setIsInSight(false);
  }, []);
  const isFocused = useFocused();
  const isOpen = visible && isInSight && (isFocused || everywhere);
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
      <Reach isInFront>
        {children}
        <Shield />
      </Reach>
    </Modal>
  );
}
