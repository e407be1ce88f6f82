import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import { purgeMyMedia } from '@/backend/media/purges';

export type DeleteResult = { ok: true } | { ok: false; stage: 'photos' | 'account'; error: unknown };

/**
 * Deletes the user's account for good, and the files first: nobody else could remove them. Signing out and clearing the
 * phone are left to the caller. Tells how far it came; it can be called again.
 */
export async function deleteAccount(): Promise<DeleteResult> {
  let stage: 'photos' | 'account' = 'photos';
  try {
    await purgeMyMedia();
    stage = 'account';
    await ask(supabase.rpc('delete_my_account'));
    return { ok: true };
  } catch (error) {
    return { ok: false, stage, error };
  }
}
