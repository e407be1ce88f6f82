import { ask } from '@/backend/client/ask';
import { report } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import { lacksProcedure } from '@/backend/data/missing';
import type { Cursor } from '@/backend/models/cursor';
import { looseText, type RawAnswer, textOf } from '@/backend/models/fields';
import type { RoomReceipt } from './receipt';

/** How far each member has received and read a room; nothing from a backend that keeps no such marks. */
export async function roomReceipts(roomId: string): Promise<RoomReceipt[]> {
  try {
    return (await ask(supabase.rpc('room_receipts', { p_room: roomId }))).map(toReceipt);
  } catch (error) {
    if (!lacksProcedure(error)) throw error;
    return [];
  }
}

const toReceipt = (row: RawAnswer<'room_receipts'>): RoomReceipt => ({
  userId: looseText(row.user_id) ?? '',
  joinedAt: textOf(row.joined_at),
  delivered: markOf(row.delivered_at, row.delivered_id),
  read: markOf(row.read_at, row.read_id),
  withheld: Array.isArray(row.withheld) ? row.withheld.filter((id) => typeof id === 'string') : [],
});

function markOf(time: unknown, messageId: unknown): Cursor | null {
  const [at, id] = [textOf(time), textOf(messageId)];
  return at && id ? { at, id } : null;
}

/** Tells the others that all that was written to the user has reached this phone. Never fails. */
export async function markDeliveredEverywhere(): Promise<void> {
  try {
    await ask(supabase.rpc('mark_delivered_everywhere'));
  } catch (error) {
    if (!lacksProcedure(error)) report(error, 'receipts.everywhere');
  }
}

/** Whether others see what the user has read; null when that can't be told. */
export async function readReceiptsOn(): Promise<boolean | null> {
  try {
    const on: unknown = await ask(supabase.rpc('my_read_receipts'));
    return typeof on === 'boolean' ? on : null;
  } catch (error) {
    if (!lacksProcedure(error)) report(error, 'receipts.read');
    return null;
  }
}

/** Answers whether others see from now on what the user has read. */
export async function setReadReceipts(on: boolean): Promise<boolean> {
  return (await ask(supabase.rpc('set_read_receipts', { p_on: on }))) === true;
}
