import type { ReactNode } from 'react';
import { useTheme } from '@/design/theme/ThemeContext';
import { Beside, WayOut } from '@/ui/parts/Beside';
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
      <Beside onPress={onClose} style={{ backgroundColor: c.scrim }} />
      {children}
      <WayOut hint={closeHint} onPress={onClose} />
    </OverScreen>
  );
}
