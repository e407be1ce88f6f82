import type { ReactNode } from 'react';

export function Launch({ children }: { children: ReactNode }) {
  return children;
}
