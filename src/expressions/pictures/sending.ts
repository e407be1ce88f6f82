/*
 * Turns each kind of expression into the fields of a message and writes it through
 * `insertExpression`, which wakes the others once the row stands. A sticker from the tray takes
 * more steps: its picture is read, checked and stored under a new path in the room before the
 * message that names it is written. That order keeps a message from pointing to a picture that
 * isn't there yet.
 */
import { ask } from '@/backend/client/ask';
import { myUserId } from '@/backend/client/currentUser';
import { fetchInTime } from '@/backend/client/fetchInTime';
import { supabase } from '@/backend/client/supabase';
import { signMedia } from '@/backend/media/signedAddresses';
import type { Database } from '@/backend/models/rows';
import { wake } from '@/backend/push/wake';
import { uuid } from '@/platform/kept/random';
import { gifInsert, giphyStickerInsert, packInsert, photoStickerInsert, roomStickerPath } from '../expression';
import type { GiphyRef } from '../giphyRef';
import { checkSticker, STICKER_SIDE, StickerRefused } from './stickerImage';
import { storeSticker, writeRow } from './storedRow';
import type { TrayItem } from './tray';

type NewMessage = Database['public']['Tables']['messages']['Insert'];
type Fields = ReturnType<typeof gifInsert | typeof packInsert | typeof photoStickerInsert>;

export const sendGif = (roomId: string, memberId: string, ref: GiphyRef): Promise<void> =>
  insertExpression(roomId, memberId, gifInsert(ref));

export const sendGiphySticker = (roomId: string, memberId: string, ref: GiphyRef): Promise<void> =>
  insertExpression(roomId, memberId, giphyStickerInsert(ref));

/**
 * Being async, it hands on anything `packInsert` throws as a rejected promise.
 */
export const sendPackSticker = async (roomId: string, memberId: string, pack: string, id: string): Promise<void> =>
  insertExpression(roomId, memberId, packInsert(pack, id));

/** Sends one of the user's own stickers, with a copy of its picture that stays when they remove theirs. */
export async function sendTraySticker(roomId: string, memberId: string, item: TrayItem): Promise<void> {
  const userId = await myUserId();
  const bytes = await readSticker(item.path);
  // The sides are passed as constants, so this really judges the bytes: none at all, or more than
  // 102,400, stops the sending before anything is stored.
  checkSticker(bytes.length, STICKER_SIDE, STICKER_SIDE);
  const path = roomStickerPath(roomId, userId, uuid());
  // If this fails, `storeSticker` clears up after itself; once it succeeds, `writeRow` decides
  // whether the file stays.
  await storeSticker({ bucket: 'media', path }, bytes);
  await insertExpression(roomId, memberId, photoStickerInsert(path, item.shape, item.label));
}

async function readSticker(path: string): Promise<Uint8Array> {
  const signed = await signMedia('stickers', path);
  const answer = typeof signed === 'object' ? await fetchInTime(signed.url) : null;
  // `fetch` also resolves for an answer such as 404. Without this check the text of an error page
  // would be stored as the picture.
  if (!answer?.ok) throw new StickerRefused('unreadable');
  return new Uint8Array(await answer.arrayBuffer());
}

/** Writes the message and wakes the others. The file that it names goes with it when there will be no message. */
async function insertExpression(roomId: string, memberId: string, fields: Fields): Promise<void> {
  // Made here and not by the database, so that `find` can look for exactly this row when the
  // answer to the insert was lost.
  const id = uuid();
  const row: NewMessage = { id, constellation_id: roomId, sender_member_id: memberId, ...fields };
  await writeRow({
    insert: () => ask(supabase.from('messages').insert(row).select('id').single()),
    find: () => ask(supabase.from('messages').select('id').eq('id', id).maybeSingle()),
    file: 'media_path' in fields ? { bucket: 'media', path: fields.media_path } : null,
  });
  // Not awaited: the message stands already, and the sender needn't wait for this.
  void wake({ kind: 'message', roomId, line: 'said something' });
}
