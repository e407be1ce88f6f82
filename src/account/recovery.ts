import type { AuthResult } from './AuthContext';

type Refused = { error: { message: string } | null };

type Steps = {
  /** Sets the new password. */
  update(): Promise<Refused>;
  forgetPhone(): Promise<void>;
  signOut(): Promise<void>;
};

/** Sets the password of somebody whom a code has just signed in, and signs them out again when that fails. */
export async function finishRecovery({ update, forgetPhone, signOut }: Steps): Promise<AuthResult> {
  const message = await update().then(
    ({ error }) => error?.message,
    (error: unknown) => (error instanceof Error ? error.message : String(error)),
  );
  if (message === undefined) return { ok: true };
  await forgetPhone().catch(() => {});
  await signOut();
  return { ok: false, stage: 'password', message };
}
