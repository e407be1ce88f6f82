import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';

/** The memberships that these users have in a room, by user. Who isn't in it is missing. */
export async function memberIds(roomId: string, ...userIds: string[]): Promise<Map<string, string>> {
  const members = supabase.from('memberships').select('id, user_id').eq('constellation_id', roomId);
  return new Map((await ask(members.in('user_id', userIds))).map(({ id, user_id }) => [user_id, id]));
}
