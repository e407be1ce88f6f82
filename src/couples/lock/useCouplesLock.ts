import { useEffect } from 'react';
import { useAuth } from '@/account/AuthContext';
import { signInId } from '@/backend/models/signInId';
import { onFrontChange } from '@/platform/background/foreground';
import { useStore } from '@/store';
import { createLockStore, type LockState } from './lockStore';

export const couplesLock = createLockStore({ now: () => Date.now(), onFrontChange });

export type CouplesLockState = LockState & {
  /** Whether the lock holds for this user. */
  on: boolean;
};

/** The lock of the couple's room on this phone, as it concerns the user who is signed in. */
export function useCouplesLock(userId: string | null): CouplesLockState {
  const state = useStore(couplesLock.state);
  const token = useAuth().session?.access_token;
  const { user: owner, endsWith } = state.config ?? {};
  const isForgotten = Boolean(endsWith && token && endsWith !== signInId(token));
  const isForeign = isForgotten || Boolean(owner && userId && owner !== userId);
  useEffect(() => couplesLock.start(), []);
  useEffect(() => {
    if (isForeign) void couplesLock.clearForeign();
  }, [isForeign, owner]);
  return { ...state, on: userId !== null && owner === userId && !isForgotten };
}
