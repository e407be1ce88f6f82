import { ask } from '@/backend/client/ask';
import { errorKind } from '@/backend/client/humanError';
import { forgetSession, supabase } from '@/backend/client/supabase';
import type { Profile, SignInSetup } from './AuthContext';
import type { Account } from './authState';
import { setupOf } from './signInRules';

export async function readAccount(userId: string): Promise<Account> {
  try {
    return await loadAccount(userId);
  } catch (error) {
    if (errorKind(error) === 'session' && (await isStillSignedIn(userId))) return loadAccount(userId);
    throw error;
  }
}

async function loadAccount(userId: string): Promise<Account> {
  const [profile, setup] = await Promise.all([loadProfile(userId), loadSetup()]);
  return { profile, setup };
}

const loadProfile = (userId: string): Promise<Profile | null> =>
  ask(supabase.from('profiles').select('id, display_name, hex_tone, photo_path').eq('id', userId).maybeSingle());

/** The first question after a code also notes that the address is proved. */
export async function loadSetup(): Promise<SignInSetup> {
  const setup = setupOf(await ask(supabase.rpc('sign_in_setup')));
  if (!setup) throw new Error('The answer of sign_in_setup could not be read.');
  return setup;
}

/**
 * The session may have been ended on another phone, or the account deleted, while the token here still holds. And a
 * browser tells a window of a sign-in in another one a moment before it lets it read the session.
 */
async function isStillSignedIn(userId: string): Promise<boolean> {
  const { data, error } = await supabase.auth.getUser(); // the client itself lets go of a session that was ended
  if (error?.code === 'user_not_found') await forgetSession();
  return data.user?.id === userId;
}
