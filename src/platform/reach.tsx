import type { ReachProps } from './reach.types';

/** A phone keeps what is covered from those who listen, and follows the screens by itself. */
export function Reach({ children }: ReachProps) {
  return children;
}
