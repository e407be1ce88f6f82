import type { ReactNode } from 'react';
import { MomentOutboxContext, type MomentOutboxValue } from './MomentOutboxContext';

const EMPTY: MomentOutboxValue = {
  items: [],
  live: new Map(),
  posted: 0,
  share: () => {},
  retry: () => {},
  discard: () => {},
};

/** The moments on their way. There are none until the app can take one. */
export function MomentOutboxProvider({ children }: { children: ReactNode }) {
  return <MomentOutboxContext value={EMPTY}>{children}</MomentOutboxContext>;
}
