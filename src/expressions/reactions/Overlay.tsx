import type { ReactNode } from 'react';
import { OverScreen } from '@/ui/parts/OverScreen';

type Props = {
  /** What a screen reader calls it. */
  title: string;
  onClose: () => void;
  children: ReactNode;
};

/** A clear window above everything, for a sheet that brings its own motion. */
export function Overlay({ title, onClose, children }: Props) {
  return (
    <OverScreen label={title} fades={false} onClose={onClose}>
      {children}
    </OverScreen>
  );
}
