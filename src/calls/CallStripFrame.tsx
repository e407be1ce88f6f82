import type { ReactNode } from 'react';

/** Shows a strip above every screen while a call runs. None does until the app can call. */
export function CallStripFrame({ children }: { children: ReactNode }) {
  return children;
}
