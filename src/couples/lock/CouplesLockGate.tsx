import type { ReactNode } from 'react';

/** Stands before the couple's room, inside its provider. It locks nothing yet. */
export const CouplesLockGate = ({ children }: { children: ReactNode }) => children;
