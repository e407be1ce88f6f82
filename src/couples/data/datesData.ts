/*
 * Reads a room's dates directly from their table, but sets and removes them through database
 * functions. `readCoupleDates` asks for no order.
 */
import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import type { CoupleDate, CoupleDateDraft } from './dates';

export async function readCoupleDates(roomId: string): Promise<CoupleDate[]> {
  const dates = supabase.from('couple_dates').select('id, kind, label, month, day, year');
  return ask(dates.eq('constellation_id', roomId));
}

/** The day they got together and their wedding day are there once, so their kind alone tells which. */
export function setCoupleDate(roomId: string, { kind, month, day, year, label, id }: CoupleDateDraft): Promise<string> {
  // Only "other" passes on its label and id. For "together" or "wedding" both go as null, even if
  // the draft has them.
  const named = kind === 'other' ? { p_label: label, p_id: id } : { p_label: null, p_id: null };
  const date = { p_room: roomId, p_kind: kind, p_month: month, p_day: day, p_year: year };
  return ask(supabase.rpc('set_couple_date', { ...date, ...named }));
}

export async function removeCoupleDate(id: string): Promise<void> {
  await ask(supabase.rpc('remove_couple_date', { p_id: id }));
}
