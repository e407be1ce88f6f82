import { supabase } from '@/backend/client/supabase';
import { syncServerClock } from '@/backend/client/syncServerClock';
import { timeOf } from '@/backend/models/time';
import { roomCode } from '@/rooms/joinCodes';

/** A room's current code. `until` is its end by the backend's clock, in ms, or null when that can't be told. */
export async function readInviteCode(roomId: string): Promise<{ code: string; until: number | null }> {
  const clock = syncServerClock();
  const code = (await roomCode(roomId)).trim();
  const own = supabase.from('join_codes').select('expires_at').eq('code', code).eq('constellation_id', roomId);
  const { data } = await own.maybeSingle();
  await clock;
  const until = timeOf(data?.expires_at);
  return { code, until: Number.isFinite(until) ? until : null };
}
