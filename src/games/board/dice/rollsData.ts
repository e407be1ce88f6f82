import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import { followRows } from '@/backend/realtime/rowFeed';
import { type CoupleRoll, type RollKind, ROLLS_KEPT, toRoll } from './rolls';

/** The count is that of the classic dice. */
export async function rollDice(roomId: string, kind: Exclude<RollKind, 'custom'>, count = 1): Promise<void> {
  await ask(supabase.rpc('roll_dice', { p_constellation: roomId, p_kind: kind, p_count: count }));
}

/** Chooses one of the couple's own options. */
export async function rollOwnDice(roomId: string, options: readonly string[]): Promise<void> {
  await ask(supabase.rpc('roll_own_dice', { p_constellation: roomId, p_options: [...options] }));
}

/** The newest first. */
export async function recentRolls(roomId: string): Promise<CoupleRoll[]> {
  const columns = 'id, rolled_by, kind, faces, options, created_at';
  const rolls = supabase.from('couple_rolls').select(columns).eq('constellation_id', roomId);
  const rows = await ask(rolls.order('created_at', { ascending: false }).limit(ROLLS_KEPT));
  return rows.flatMap((row) => toRoll(row) ?? []);
}

/** Tells each new roll; `onMissed` says that some may not have been told. */
export const onRoll = (roomId: string, listener: (roll: CoupleRoll) => void, onMissed: () => void): (() => void) =>
  followRows({
    name: `couple_rolls:${roomId}`,
    table: 'couple_rolls',
    changes: ['INSERT'],
    filter: `constellation_id=eq.${roomId}`,
    onRow(row) {
      const roll = toRoll(row);
      if (roll) listener(roll);
    },
    onGap: onMissed,
    onJoin: onMissed,
  });
