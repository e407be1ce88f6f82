import type { ReactNode } from 'react';
import type { Icon } from '@/ui/icon';

export type MenuAction = { label: string; icon: Icon; onPress: () => void; danger?: boolean; hint?: string };

/** Where a row stands in the window. */
export type Anchor = { y: number; height: number };

type Props = {
  /** The row that was held; without one the menu stands in the middle. */
  anchor?: Anchor | null;
  mine: boolean;
  /** Short replies. */
  quick: readonly string[];
  onQuick: (text: string) => void;
  actions: readonly MenuAction[];
  /** Stands over the short replies. */
  reactions?: ReactNode;
  onClose: () => void;
};

/** What can be done with a message, beside it. */
export function MessageMenu(_props: Props) {
  return null;
}
