import { useEffect, useState, type ReactNode } from 'react';
import { watchPushToken } from '@/backend/push/registration';
import { useStore } from '@/store';
import { AuthContext } from './AuthContext';
import { profileOf, statusOf } from './authState';
import { createAccount } from './createAccount';
import { loadWayOut } from './wayOut';

/** Knows who is signed in, and signs people up, in and out. It never navigates: the route guard follows its status. */
export function AuthProvider({ children }: { children: ReactNode }) {
  const [{ session, actions }] = useState(createAccount);
  useEffect(() => session.start(), [session]);
  const state = useStore(session.state);
  const userId = state.session?.user.id;
  useEffect(() => (userId ? watchPushToken(userId) : undefined), [userId]);
  const status = statusOf(state);
  const hasArrived = status !== 'loading' && status !== 'signed-out';
  useEffect(() => {
    if (hasArrived) loadWayOut();
  }, [hasArrived]);
  const profile = profileOf(state);
  return <AuthContext value={{ status, session: state.session, profile, ...actions }}>{children}</AuthContext>;
}
