import type { Session } from '@supabase/supabase-js';
import { createContext, useContext } from 'react';

export type AuthStatus =
  | 'loading'
  | 'signed-out'
  | 'needs-code'
  | 'needs-password'
  | 'needs-profile'
  | 'profile-error'
  | 'ready';

/** The user's own row of profiles, under the backend's names. */
export type Profile = { id: string; display_name: string; hex_tone: string; photo_path: string | null };

/** What the backend says of how far signing up has come. */
export type SignInSetup = { existing: boolean; email_proved: boolean; has_password: boolean; done: boolean };

/** How an action ended. `stage` tells which half of a recovery failed; `final`, that trying again won't help now. */
export type AuthResult =
  | { ok: true; email?: string }
  | {
      ok: false;
      message: string;
      status?: number;
      stage?: 'code' | 'password';
      final?: boolean;
      cancelled?: boolean;
    };

export type AuthContextValue = {
  status: AuthStatus;
  session: Session | null;
  profile: Profile | null;
  sendSignUpCode(email: string): Promise<AuthResult>;
  verifySignUpCode(email: string, code: string): Promise<AuthResult>;
  sendMyCode(): Promise<AuthResult>;
  verifyMyCode(code: string): Promise<AuthResult>;
  setNewPassword(password: string): Promise<AuthResult>;
  signInWithPassword(email: string, password: string): Promise<AuthResult>;
  requestPasswordReset(email: string): Promise<AuthResult>;
  resetPasswordWithCode(email: string, code: string, password: string): Promise<AuthResult>;
  signInWithGoogle(): Promise<AuthResult>;
  createProfile(name: string): Promise<AuthResult>;
  /** `keepsPhone` leaves everything on the phone for the same person to come back to, also after a restart. */
  signOut(options?: { accountGone?: boolean; keepsPhone?: boolean }): Promise<void>;
  refreshProfile(): Promise<void>;
};

export const AuthContext = createContext<AuthContextValue | null>(null);

export function useAuth(): AuthContextValue {
  const auth = useContext(AuthContext);
  if (!auth) throw new Error('useAuth outside AuthProvider');
  return auth;
}
