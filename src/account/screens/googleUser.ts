/*
 * Looks in the app metadata, where Google may stand as the one provider or in the list.
 */
import type { User } from '@supabase/supabase-js';

/** Whether an account came through Google. */
export function isGoogleUser(user: Pick<User, 'app_metadata'> | undefined): boolean {
  // Object(undefined) gives an empty object, so a missing user comes out as false instead of
  // throwing.
  const { provider, providers } = Object(user?.app_metadata) as Record<string, unknown>;
  return provider === 'google' || (Array.isArray(providers) && providers.includes('google'));
}
