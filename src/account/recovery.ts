import type { AuthResult } from './AuthContext';

type Refused = { error: { message: string } | null };

type Steps = {
  /** Sets the new password. */
  update(): Promise<Refused>;
  /** Ends the session, and what was to be pushed here. */
  signOut(): Promise<void>;
};

/** Sets the password of somebody whom a code has just signed in, and signs them out again when that fails. */
export async function finishRecovery({ update, signOut }: Steps): Promise<AuthResult> {
  const message = await update().then(
    ({ error }) => error?.message,
    (error: unknown) => (error instanceof Error ? error.message : String(error)),
  );
  if (message === undefined) return { ok: true };
  await signOut().catch(() => {}); // the session has ended all the same
  return { ok: false, stage: 'password', message };
}
