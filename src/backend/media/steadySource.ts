import { SUPABASE_ANON_KEY, SUPABASE_URL, supabase } from '@/backend/client/supabase';
import type { Bucket } from './signedAddresses';

/** An address that stays the same for a private file, and the headers that open it. A player knows by it what it has kept. */
export async function steadySource(bucket: Bucket, path: string) {
  const { data } = await supabase.auth.getSession();
  const token = data.session?.access_token;
  if (!token) throw new Error('Not signed in.');
  return {
    uri: `${SUPABASE_URL}/storage/v1/object/authenticated/${bucket}/${path}`,
    headers: { Authorization: `Bearer ${token}`, apikey: SUPABASE_ANON_KEY },
  };
}
