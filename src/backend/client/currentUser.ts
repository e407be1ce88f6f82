import { supabase } from './supabase';

/** Who is signed in, or null. Fails when that can't be told just now, as offline with a session to refresh. */
export async function currentUserId(): Promise<string | null> {
  const { data, error } = await supabase.auth.getSession();
  if (error) throw error;
  return data.session?.user.id ?? null;
}

/** The same for what only a signed-in user can do. */
export async function myUserId(): Promise<string> {
  const me = await currentUserId();
  if (!me) throw new Error('Not signed in.');
  return me;
}
