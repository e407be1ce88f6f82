import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import { toUnreadRow, type UnreadRow } from '@/backend/models/unread';
import { lacksProcedure } from './missing';

/** What older backends call it. */
const OLD_NAME = 'my_unread' as 'my_unread_rooms';

let isOld = false; // once found out, it isn't asked again

/** What is unread in each of the user's rooms, by the room's id. */
export async function readUnread(): Promise<Map<string, UnreadRow>> {
  const name = isOld ? OLD_NAME : 'my_unread_rooms';
  try {
    const rows = (await ask(supabase.rpc(name))).map(toUnreadRow);
    return new Map(rows.map((row) => [row.roomId, row]));
  } catch (error) {
    if (!lacksProcedure(error)) throw error;
    if (name === OLD_NAME) return new Map();
    isOld = true;
    return readUnread();
  }
}

export async function markRoomRead(roomId: string, messageId: string): Promise<void> {
  try {
    await ask(supabase.rpc('mark_room_read', { p_room: roomId, p_message: messageId }));
  } catch (error) {
    if (!lacksProcedure(error)) throw error;
  }
}
