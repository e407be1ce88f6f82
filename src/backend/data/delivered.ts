import { ask } from '@/backend/client/ask';
import { report } from '@/backend/client/report';
import { supabase } from '@/backend/client/supabase';
import { lacksProcedure } from './missing';

/** Tells the others that a room's messages have reached this phone: up to one of them, or all. Never fails. */
export async function markDelivered(roomId: string, messageId: string | null = null): Promise<void> {
  try {
    await ask(supabase.rpc('mark_room_delivered', { p_room: roomId, p_message: messageId }));
  } catch (error) {
    if (!lacksProcedure(error)) report(error, 'receipts.delivered');
  }
}

const BURST_MS = 1_500;
const noted = new Set<string>();

/** Marks a room as delivered shortly, once for all that arrives there until then. */
export function noteArrival(roomId: string): void {
  if (noted.has(roomId)) return;
  noted.add(roomId);
  setTimeout(() => {
    noted.delete(roomId);
    void markDelivered(roomId);
  }, BURST_MS);
}
