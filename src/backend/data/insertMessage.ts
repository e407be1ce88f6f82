import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import { type Message, toMessage } from '@/backend/models/message';
import { MESSAGE_COLUMNS } from '@/backend/models/messageColumns';
import type { Database } from '@/backend/models/rows';
import { isTaken, lacksColumn } from './missing';

type NewMessage = Database['public']['Tables']['messages']['Insert'];

/**
 * Writes a message and answers the columns asked for. When its id is taken, an earlier attempt has stored it and the
 * answer was lost: then all of it is read, for it may have been deleted since. One that has expired can't be read.
 */
export async function insertMessage(row: NewMessage & { id: string }, columns: string): Promise<Message> {
  const insert = supabase.from('messages').insert(row).select<string, Record<string, unknown>>(columns).single();
  try {
    return toMessage(await ask(insert));
  } catch (error) {
    if (!isTaken(error)) throw error;
    return (await readMessage(row.id)) ?? toMessage({ ...row, expires_at: new Date(0).toISOString() });
  }
}

/** A backend that lacks a column is asked for fewer. */
async function readMessage(id: string, step = 0): Promise<Message | null> {
  const rows = supabase.from('messages').select<string, Record<string, unknown>>(MESSAGE_COLUMNS[step]);
  try {
    const row = await ask(rows.eq('id', id).maybeSingle());
    return row && toMessage(row);
  } catch (error) {
    if (!lacksColumn(error) || step + 1 === MESSAGE_COLUMNS.length) throw error;
    return readMessage(id, step + 1);
  }
}
