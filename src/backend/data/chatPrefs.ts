import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import { type ChatPrefs, toChatPrefs } from '@/backend/models/chatPrefs';
import { createListeners } from '@/listeners';
import { lacksFeature } from './missing';

/** The user's own choices for a chat. */
export async function readChatPrefs(roomId: string): Promise<ChatPrefs> {
  const read = supabase.from('chat_prefs').select('muted, cleared_before').eq('constellation_id', roomId);
  try {
    return toChatPrefs(await ask(read.maybeSingle()));
  } catch (error) {
    if (lacksFeature(error)) return { ...toChatPrefs(null), available: false };
    throw error;
  }
}

export async function setChatMuted(roomId: string, muted: boolean): Promise<void> {
  await ask(supabase.rpc('set_chat_muted', { p_room: roomId, p_muted: muted }));
}

/** Hides a chat's messages up to now from the user, and answers that time. */
export const clearChat = (roomId: string): Promise<string> => ask(supabase.rpc('clear_chat', { p_room: roomId }));

/** How long messages written from now on stay in a room; for good when null. */
export async function setDisappearing(roomId: string, seconds: number | null): Promise<void> {
  await ask(supabase.rpc('set_disappearing', { p_room: roomId, p_seconds: seconds }));
}

export async function readDisappearing(roomId: string): Promise<number | null> {
  const read = supabase.from('constellations').select('disappear_seconds').eq('id', roomId);
  try {
    return (await ask(read.maybeSingle()))?.disappear_seconds ?? null;
  } catch (error) {
    if (lacksFeature(error)) return null;
    throw error;
  }
}

const changes = createListeners<[roomId: string]>();

/** Has every screen that shows the choices for this chat read them again. */
export function markChatPrefsChanged(roomId: string): void {
  changes.tell(roomId);
}

export const onChatPrefsChanged = changes.add;
