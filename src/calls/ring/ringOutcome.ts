import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import { lacksProcedure } from '@/backend/data/missing';
import { fieldsOf } from '@/backend/models/fields';

export type RingOutcome = { answered: boolean; declined: boolean; ended: boolean };

/** What became of a ring, also when its answer was lost on the way. "absent" means that this backend can't tell. */
export async function ringOutcome(roomId: string, ringId: string): Promise<RingOutcome | 'absent' | null> {
  try {
    const outcome = await ask(supabase.rpc('ring_outcome', { p_room: roomId, p_ring_id: ringId }));
    if (typeof outcome !== 'object' || outcome === null) return null;
    const { answered, declined, ended } = fieldsOf(outcome);
    return { answered: answered === true, declined: declined === true, ended: ended === true };
  } catch (error) {
    if (lacksProcedure(error)) return 'absent';
    throw error;
  }
}
