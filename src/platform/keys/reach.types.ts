import type { ReactNode } from 'react';

export type ReachProps = {
  /** Whether it is what the user sees and uses: a screen, a tab, or a window over them. */
  isInFront: boolean;
  /** What a browser calls it, in place of its first title. */
  name?: string;
  children: ReactNode;
};
