import type { ChatOutboxItem } from '@/backend/models/chatOutboxItem';
import { displayFileName, fileLabel, safeFileName } from '@/backend/models/fileNames';
import { fileIcon } from '@/backend/models/fileTypes';
import type { Message } from '@/backend/models/message';
import { formatBytes, formatDuration } from '@/backend/models/sizes';
import { faceOf } from '@/rooms/lineSender';
import type { RoomPerson } from '@/rooms/room';
import type { AttachmentLine, FileLine } from '../thread/threadRow';

type Signed = ReadonlyMap<string, string | null>;

/** The line of a video or a document; null for any other message. `signed` holds addresses by storage path. */
export function attachmentMsg(
  message: Message,
  sender: Pick<RoomPerson, 'name' | 'tone' | 'isSelf'> | null | undefined,
  meta: string,
  signed: Signed,
): AttachmentLine | null {
  const { id, kind, mediaPath, thumbPath, durationMs, file } = message;
  if (!mediaPath) return null;
  const from = sender?.isSelf ? undefined : faceOf(sender);
  if (kind === 'video') {
    const still = thumbPath && { thumb: signed.get(thumbPath) ?? null, cacheKey: `media/${thumbPath}` };
    return { kind, id, thumb: null, ...still, length: formatDuration(durationMs), meta, from };
  }
  return kind === 'file' ? { kind, id, ...fileWords(file?.name, file?.size, file?.mime), meta, from } : null;
}

/** The line of a video or a document that is still on its way; null for anything else. */
export function pendingAttachmentMsg(item: ChatOutboxItem, meta: string): AttachmentLine | null {
  const { kind, state, refused, name, size, mime } = item;
  const upload = { meta, pending: state, progress: item.progress ?? null, preparing: !item.prepared, refused };
  if (kind === 'video') {
    const id = item.localId; // as the message's will be, so that the tile keeps its shape
    return { kind, id, thumb: item.thumbUri ?? null, length: formatDuration(item.durationMs), ...upload };
  }
  return kind === 'file' ? { kind, ...fileWords(name, size, mime), ...upload } : null;
}

type FileWords = Pick<FileLine, 'name' | 'size' | 'tag' | 'label'>;

function fileWords(given: string | undefined, size = 0, mime?: string): FileWords {
  const name = safeFileName(given);
  return {
    name: displayFileName(name),
    size: size > 0 ? formatBytes(size) : '',
    tag: fileIcon(mime, name).tag,
    label: fileLabel(name, size),
  };
}

type Files = Pick<Message, 'kind' | 'mediaPath' | 'thumbPath'>;

/** The stored file that a message's line shows: a video's still frame, and of a photo the small picture if it has one. */
export function shownPath({ kind, mediaPath, thumbPath }: Files): string | null {
  if (kind === 'video') return thumbPath;
  if (kind === 'photo') return mediaPath && (thumbPath ?? mediaPath);
  return kind === 'voice' || kind === 'sticker' ? mediaPath : null;
}

/** The stored files that the lines of these messages show. */
export const pathsToSign = (messages: readonly Files[]): string[] =>
  messages.map(shownPath).filter((path) => path !== null);

/** What a reply quotes of a message without words. */
export function quoteLine(kind: string): string {
  if (kind === 'video') return 'A video';
  return kind === 'file' ? 'A file' : 'A photo or voice note';
}
