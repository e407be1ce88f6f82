import { type ReactNode, useState } from 'react';
import { useAuth } from '@/account/AuthContext';
import { useArrivalHaptics } from '@/backend/push/arrivals';
import { CallContext } from './CallContext';
import { createCalls } from './calls';

/** The call that runs or rings. Pushes in front stay silent for it. */
export function CallProvider({ children }: { children: ReactNode }) {
  const { status, session } = useAuth();
  const [calls] = useState(createCalls);
  useArrivalHaptics(status === 'ready' ? (session?.user.id ?? null) : null, false);
  return <CallContext value={calls}>{children}</CallContext>;
}
