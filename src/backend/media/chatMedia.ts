import { insertMessage } from '@/backend/data/insertMessage';
import type { Message } from '@/backend/models/message';
import { files } from '@/platform/files/files';
import { storeSmallPicture } from './smallPicture';
import { extensionOf, removeChatFile, storeOnce } from './storedFiles';

const MOST_PEAKS = 48;
const COLUMNS =
  'id, constellation_id, sender_member_id, kind, body, media_path, media_thumb_path, media_peaks, flare_id, created_at';

type MediaRow = {
  id: string;
  constellationId: string;
  senderMemberId: string;
  kind: 'photo' | 'voice';
  path: string;
  /** The length of a voice note in whole seconds. */
  body?: string | null;
  peaks?: readonly number[] | null;
  /** Where a photo's small picture lies. */
  thumbPath?: string | null;
};

/**
 * Uploads a photo or a voice note, and writes its message once it is its turn. Sent again under the same id, it is still
 * one message. The answer has no `senderUserId` and no `expiresAt`.
 */
export async function sendMediaMessage(
  { uri, ...row }: MediaRow & { uri: string },
  turn = async () => {},
): Promise<Message> {
  const small = row.kind === 'photo' ? storeSmallPicture(row.path, uri) : null; // beside the photo, not before it
  const type = row.kind === 'voice' ? 'audio/mp4' : extensionOf(uri).type;
  await storeOnce('media', row.path, await files.readBytes(uri), type);
  await turn();
  return insertMediaRow({ ...row, thumbPath: await small });
}

/** Writes the message of a file that is stored already. */
export function insertMediaRow(row: MediaRow): Promise<Message> {
  const { id, constellationId, senderMemberId, kind, path, body, peaks, thumbPath } = row;
  const message = {
    id,
    constellation_id: constellationId,
    sender_member_id: senderMemberId,
    kind,
    media_path: path,
    body: body ?? null,
    ...(thumbPath && { media_thumb_path: thumbPath }),
    ...(kind === 'voice' && peaks?.length && { media_peaks: peaks.slice(0, MOST_PEAKS) }),
  };
  return insertMessage(message, COLUMNS);
}

/** Removes a file that will not be sent, and its small picture. Never fails. */
export const discardMedia = (path: string): Promise<void> => removeChatFile(path, 'media.discard');
