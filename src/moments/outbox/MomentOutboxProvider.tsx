import { type ReactNode, useEffect } from 'react';
import { createOwnedStore, currentStay } from '@/backend/data/owner';
import { onFrontChange } from '@/platform/background/foreground';
import { useStore } from '@/store';
import { momentCalls } from './momentCalls';
import { createMomentOutbox } from './momentOutbox';
import { MomentOutboxContext } from './MomentOutboxContext';

/** Each stay of a person on this phone has an outbox of its own. */
const outboxes = createOwnedStore(() => {
  const { userId: owner, isHere: isCurrent } = currentStay();
  return createMomentOutbox(momentCalls, { owner, isCurrent });
});

/** The signed-in user's moments on their way. */
export function MomentOutboxProvider({ children }: { children: ReactNode }) {
  const outbox = useStore(outboxes);
  useEffect(() => outbox.start(), [outbox]);
  useEffect(() => onFrontChange((inFront) => inFront && outbox.hurry()), [outbox]);
  return <MomentOutboxContext value={outbox}>{children}</MomentOutboxContext>;
}
