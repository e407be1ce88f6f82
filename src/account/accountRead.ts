import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import type { Profile, SignInSetup } from './AuthContext';
import type { Account } from './authState';
import { setupOf } from './signInRules';

export async function readAccount(userId: string): Promise<Account> {
  const [profile, setup] = await Promise.all([loadProfile(userId), loadSetup()]);
  return { profile, setup };
}

const loadProfile = (userId: string): Promise<Profile | null> =>
  ask(supabase.from('profiles').select('id, display_name, hex_tone, photo_path').eq('id', userId).maybeSingle());

async function loadSetup(): Promise<SignInSetup> {
  const setup = setupOf(await ask(supabase.rpc('sign_in_setup')));
  if (!setup) throw new Error('The answer of sign_in_setup could not be read.');
  return setup;
}
