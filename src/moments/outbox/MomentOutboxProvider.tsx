import { type ReactNode, useState } from 'react';
import { createMomentOutbox } from './momentOutbox';
import { MomentOutboxContext } from './MomentOutboxContext';

/** The signed-in user's moments on their way. */
export function MomentOutboxProvider({ children }: { children: ReactNode }) {
  const [outbox] = useState(createMomentOutbox);
  return <MomentOutboxContext value={outbox}>{children}</MomentOutboxContext>;
}
