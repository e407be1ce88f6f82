import { ask, BackendError } from '@/backend/client/ask';
import { myUserId } from '@/backend/client/currentUser';
import { supabase } from '@/backend/client/supabase';
import { isTaken, lacksFeature } from '@/backend/data/missing';

/** A message that the user has starred, to find it again. */
export type StarredMessage = {
  messageId: string;
  roomId: string;
  starredAt: string;
  body: string | null;
  kind: string;
  mediaPath: string | null;
  createdAt: string;
  senderMemberId: string | null;
};

/** An older backend may have the table, but no way from it to the messages. */
const lacksWay = (error: unknown) => error instanceof BackendError && error.code === 'PGRST200';

/** The user's newest stars, in one room or in all. */
export async function listStarred(roomId?: string): Promise<StarredMessage[]> {
  const message = 'messages!inner(id, kind, body, media_path, created_at, sender_member_id, deleted_at)';
  const stars = supabase.from('message_stars').select(`message_id, constellation_id, created_at, ${message}`);
  const ofRoom = roomId ? stars.eq('constellation_id', roomId) : stars;
  try {
    const rows = await ask(ofRoom.order('created_at', { ascending: false }).limit(500));
    return rows
      .filter(({ messages }) => !messages.deleted_at)
      .map(({ message_id, constellation_id, created_at, messages }) => ({
        messageId: message_id,
        roomId: constellation_id,
        starredAt: created_at,
        body: messages.body,
        kind: messages.kind,
        mediaPath: messages.media_path,
        createdAt: messages.created_at,
        senderMemberId: messages.sender_member_id,
      }));
  } catch (error) {
    if (lacksFeature(error) || lacksWay(error)) return [];
    throw error;
  }
}

/** One that was starred already, on another phone, stays so. */
export async function starMessage(roomId: string, messageId: string): Promise<void> {
  const star = { user_id: await myUserId(), message_id: messageId, constellation_id: roomId };
  try {
    await ask(supabase.from('message_stars').insert(star));
  } catch (error) {
    if (!isTaken(error)) throw error;
  }
}

export async function unstarMessage(messageId: string): Promise<void> {
  const me = await myUserId();
  await ask(supabase.from('message_stars').delete().eq('message_id', messageId).eq('user_id', me));
}
