import { insertMediaRow } from '@/backend/media/chatMedia';
import { storeSmallPicture } from '@/backend/media/smallPicture';
import { extensionOf } from '@/backend/media/storedFiles';
import { type ChatOutboxItem, kindOf } from '@/backend/models/chatOutboxItem';
import { DOCUMENT_UPLOAD_TYPE } from '@/backend/models/fileTypes';
import { thumbPathFor } from '@/backend/models/mediaPath';
import type { Message } from '@/backend/models/message';
import { canHandOff, chatParts, sendState, type UploadPart } from '@/backend/models/uploadPart';
import { insertAttachmentRow } from './attachments';
import { advance, isBackgroundUploadAvailable, transferAll } from './backgroundUploads';

type WithPath = ChatOutboxItem & { path: string };

/** Whether the phone's own service can upload the item's files, so that they arrive though the app is closed. */
export function canSendInBackground(item: ChatOutboxItem): boolean {
  const kind = kindOf(item);
  if (kind === 'text' || item.refused || !canHandOff(item.uri) || !isBackgroundUploadAvailable()) return false;
  return kind !== 'video' || (item.prepared === true && canHandOff(item.thumbUri));
}

/** The item's files as they are uploaded: those under way, or else new ones. */
export function partsOf(item: WithPath): UploadPart[] {
  if (item.parts?.length) return item.parts;
  const { localId, path, uri = '', thumbUri } = item;
  const kind = kindOf(item);
  const thumbPath = kind === 'video' ? thumbPathFor(path) : null;
  return chatParts({ localId, kind, path, uri, thumbUri, thumbPath, contentType: contentTypeOf(item) });
}

function contentTypeOf(item: ChatOutboxItem): string {
  switch (kindOf(item)) {
    case 'voice':
      return 'audio/mp4';
    case 'video':
      return 'video/mp4';
    case 'file':
      return DOCUMENT_UPLOAD_TYPE;
    default:
      return extensionOf(item.uri ?? '').type;
  }
}

/** A photo's small picture goes through the app itself: the photo must not wait for it while the app is closed. */
const smallPictureOf = async (item: WithPath): Promise<string | null> =>
  kindOf(item) === 'photo' && item.uri ? storeSmallPicture(item.path, item.uri) : null;

/** Writes the message of an item whose files are stored. Written before, it is the same message. */
export async function insertChatRow(
  roomId: string,
  memberId: string,
  item: WithPath,
  small = smallPictureOf(item),
): Promise<Message> {
  const { localId: id, path, durationMs, name, size, mime, body, peaks } = item;
  const row = { id, constellationId: roomId, senderMemberId: memberId, path };
  const kind = kindOf(item);
  switch (kind) {
    case 'video':
      return insertAttachmentRow({ ...row, kind, durationMs, thumbPath: thumbPathFor(path) });
    case 'file': {
      const file = { name: name || 'File', size: size ?? 0, mime: mime || DOCUMENT_UPLOAD_TYPE };
      return insertAttachmentRow({ ...row, kind, file });
    }
    case 'photo':
      return insertMediaRow({ ...row, kind, thumbPath: await small });
    case 'voice':
      return insertMediaRow({ ...row, kind, body, peaks });
    case 'text':
      throw new Error('Not an attachment.');
  }
}

type HandOffHandlers = {
  /** The fraction of the file itself, 0 to 1. */
  onProgress?: (fraction: number) => void;
  /** Settles when the message may be written. */
  turn?: () => Promise<void>;
  /** Told with every change, for the item to keep: whoever has the parts can go on with them. */
  onParts: (parts: UploadPart[]) => void;
};

/** Uploads an item's files through the phone's own service, then writes its message. */
export async function sendHandedOff(
  roomId: string,
  memberId: string,
  item: ChatOutboxItem,
  { onProgress, turn, onParts }: HandOffHandlers,
): Promise<Message> {
  if (!hasPath(item)) throw new Error('The item has no place to be stored at.');
  const parts = partsOf(item);
  if (parts !== item.parts) onParts(parts); // stored before the first upload starts
  const small = smallPictureOf(item);
  await transferAll(parts, { onProgress, onPatch: onParts });
  await turn?.();
  return insertChatRow(roomId, memberId, item, small);
}

const hasPath = (item: ChatOutboxItem): item is WithPath => Boolean(item.path);

type HandOffResult =
  | { result: 'sent'; message: Message }
  /** "waiting" goes on by itself, "stuck" only when the user tries again. */
  | { result: 'waiting' | 'stuck'; entry: ChatOutboxItem };

/** Takes an upload that outlived its screen as far as it goes without waiting, and writes its message at the end. */
export async function finishHandedOff(roomId: string, memberId: string, item: ChatOutboxItem): Promise<HandOffResult> {
  if (!hasPath(item) || !item.parts?.length) return { result: 'stuck', entry: item };
  const parts = [...item.parts];
  for (const [at, part] of parts.entries()) {
    const step = await advance(part);
    parts[at] = step.part;
    if (step.next !== 'done') break;
  }
  const entry = { ...item, parts };
  const state = sendState(parts);
  if (state === 'failed') return { result: 'stuck', entry };
  if (state !== 'uploaded') return { result: 'waiting', entry };
  return { result: 'sent', message: await insertChatRow(roomId, memberId, item) };
}
