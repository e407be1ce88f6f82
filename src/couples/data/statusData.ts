/*
 * Reads a couple's status straight from its table but changes it through a database function, both
 * by way of `ask`.
 */
import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import { type RelationshipStatus, statusOf } from './status';

/** Null when the couple has set none. */
export async function readCoupleStatus(roomId: string): Promise<RelationshipStatus | null> {
  const status = supabase.from('couple_status').select('status').eq('constellation_id', roomId);
  // `maybeSingle` gives null instead of an error when the room has no row.
  return statusOf((await ask(status.maybeSingle()))?.status);
}

/** Null clears it. */
export async function setRelationshipStatus(roomId: string, status: RelationshipStatus | null): Promise<void> {
  await ask(supabase.rpc('set_relationship_status', { p_room: roomId, p_status: status }));
}
