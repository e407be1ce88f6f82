import { ask, BackendError } from '@/backend/client/ask';
import { currentUserId } from '@/backend/client/currentUser';
import { supabase } from '@/backend/client/supabase';
import { type Room, type RoomKind, toRoom } from './room';
import { consentArgs, type JoinConsent } from './joinCodes';
import { lacksColumn } from '@/backend/data/missing';

/** The user's rooms, in the order in which they joined. */
export async function myRooms(): Promise<Room[]> {
  const me = await currentUserId();
  if (!me) return [];
  const read = (columns: string) => {
    const mine = supabase
      .from('memberships')
      .select<string, Record<string, unknown>>(`id, role, is_admin, constellations(${columns})`);
    return ask(mine.eq('user_id', me).order('joined_at'));
  };
  const rows = await read('id, name, kind, disappear_seconds').catch((error: unknown) => {
    if (!lacksColumn(error)) throw error;
    return read('id, name, kind');
  });
  return rows.map(toRoom).filter((room) => room !== null);
}

/**
 * Answers the new room's id, and a code by which others can ask to join. With the same `id`, a call whose answer was lost
 * can be made again.
 */
export async function createRoom(
  name: string,
  kind: RoomKind,
  layers: JoinConsent,
  id?: string,
): Promise<{ id: string; code: string }> {
  const create = supabase.rpc('create_constellation', { p_name: name, p_kind: kind, ...consentArgs(layers), p_id: id });
  const made = await ask(create.single());
  return { id: made.constellation_id, code: made.code };
}

type RenameResult =
  | { ok: true; name: string }
  | { ok: false; why: 'length' | 'not-allowed' | 'failed'; message: string };

/** Answers the name as it was stored. */
export async function renameRoom(roomId: string, name: string): Promise<RenameResult> {
  try {
    const stored = await ask(supabase.rpc('rename_constellation', { p_constellation: roomId, p_name: name }));
    return { ok: true, name: stored };
  } catch (error) {
    if (!(error instanceof BackendError)) throw error;
    const { message, code } = error;
    if (message.includes('name_length')) return { ok: false, why: 'length', message };
    return { ok: false, why: code === '42501' ? 'not-allowed' : 'failed', message };
  }
}

/** A circle goes on without the user; a couple's room and a direct one close for both. */
export async function leaveRoom(roomId: string): Promise<void> {
  await ask(supabase.rpc('leave_constellation', { p_constellation: roomId }));
}
