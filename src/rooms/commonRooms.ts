import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';

/** Those of the rooms in which that person is too. */
export async function commonRoomIds(userId: string, roomIds: readonly string[]): Promise<string[]> {
  if (roomIds.length === 0) return [];
  const theirs = supabase.from('memberships').select('constellation_id').eq('user_id', userId);
  return (await ask(theirs.in('constellation_id', roomIds))).map((row) => row.constellation_id);
}
