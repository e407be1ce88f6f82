import type { Session } from '@supabase/supabase-js';
import type { AuthStatus, Profile, SignInSetup } from './AuthContext';
import { setupStep } from './signInRules';

/** What the backend tells of the person who is signed in. There is no profile until they have made one. */
export type Account = { profile: Profile | null; setup: SignInSetup };

type ProfileRead = { userId: string } & (({ ok: true } & Account) | { ok: false });

export type AuthState = {
  /** Who is signed in is being settled: the app starts, or somebody arrives. */
  isSettling: boolean;
  /** A forgotten password is being replaced. The code for it signs in, which counts only once there is a new one. */
  isRecovering: boolean;
  session: Session | null;
  read: ProfileRead | null;
};

export const AT_START: AuthState = { isSettling: true, isRecovering: false, session: null, read: null };

/** The read that belongs to the session, if it is there. */
function readOf({ session, read }: AuthState): ProfileRead | null {
  return read && read.userId === session?.user.id ? read : null;
}

export function statusOf(state: AuthState): AuthStatus {
  if (state.isRecovering) return 'signed-out';
  if (state.isSettling) return 'loading';
  if (!state.session) return 'signed-out';
  const read = readOf(state);
  if (!read) return 'loading';
  if (!read.ok) return 'profile-error';
  const step = setupStep(read.setup);
  if (step) return step === 'code' ? 'needs-code' : 'needs-password';
  return read.profile ? 'ready' : 'needs-profile';
}

export function profileOf(state: AuthState): Profile | null {
  const read = readOf(state);
  return read?.ok ? read.profile : null;
}
