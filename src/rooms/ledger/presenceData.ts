import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import { type ExactFix, exactFixOf } from './exactFix';
import { type PresenceEntry, toEntry } from './presence';

/** What a room's members share, in the order in which they joined. No entry is marked as the user's. */
export async function readLedger(roomId: string): Promise<PresenceEntry[]> {
  const rows = await ask(supabase.rpc('constellation_ledger', { p_constellation: roomId }));
  return rows.map((row) => toEntry(row, null));
}

/** Where those of a room's members are who share it exactly, by their membership. */
export async function readExact(roomId: string): Promise<Map<string, ExactFix>> {
  const rows = await ask(supabase.rpc('constellation_exact', { p_constellation: roomId }));
  return new Map(
    rows
      .map(exactFixOf)
      .filter((found) => found !== null)
      .map(({ memberId, fix }) => [memberId, fix]),
  );
}
