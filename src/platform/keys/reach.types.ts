import type { ReactNode } from 'react';

export type ReachProps = {
  /** Whether this is what the user sees and uses: a screen, a tab, or a window over them. */
  isInFront: boolean;
  /** What the browser's tab says, in place of the first title. */
  name?: string;
  children: ReactNode;
};
