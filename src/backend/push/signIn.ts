import { supabase } from '@/backend/client/supabase';

/** Somebody's sign-in on this phone. Its id stays through every refresh, and no other sign-in ever has it. */
export type SignIn = { id: string; userId: string };

export async function currentSignIn(): Promise<SignIn | null> {
  const { data, error } = await supabase.auth.getSession();
  if (error) throw error;
  if (!data.session) return null;
  const { access_token: token, user } = data.session;
  return { id: sessionIdOf(token), userId: user.id };
}

function sessionIdOf(token: string): string {
  const claims = (token.split('.')[1] ?? '').replaceAll('-', '+').replaceAll('_', '/');
  return String(JSON.parse(atob(claims.padEnd(Math.ceil(claims.length / 4) * 4, '='))).session_id);
}
