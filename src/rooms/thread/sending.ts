import { errorKind } from '@/backend/client/humanError';
import { report } from '@/backend/client/report';
import { deleteMessageForEveryone, sendMessage } from '@/backend/data/messages';
import { discardMedia, sendMediaMessage } from '@/backend/media/chatMedia';
import { extensionOf } from '@/backend/media/storedFiles';
import { dropCached } from '@/backend/media/videoCache';
import { type ChatOutboxItem, kindOf } from '@/backend/models/chatOutboxItem';
import { storageExtension } from '@/backend/models/fileNames';
import { DOCUMENT_UPLOAD_TYPE } from '@/backend/models/fileTypes';
import { mediaPathFor, thumbPathFor } from '@/backend/models/mediaPath';
import type { Message } from '@/backend/models/message';
import { wake } from '@/backend/push/wake';
import { addCachedMessage } from '../cache/messageCache';
import { assertDocumentSendable, prepareChatVideo, sizeOnDisk, uploadWithProgress } from '../files/attachments';
import { canSendInBackground, finishHandedOff, insertChatRow, sendHandedOff } from '../files/handOff';
import { dropFile, keepFile } from '../files/outboxFiles';
import { dropSentPicture, holdSentPicture } from '../files/sentPictures';
import type { SendHandlers } from './outbox';
import { isUnreachable } from './outboxRules';

const WAKE_LINES = {
  photo: 'sent a photo',
  voice: 'sent a voice note',
  video: 'sent a video',
  file: 'sent a document',
} as const;

type FileKind = keyof typeof WAKE_LINES;
type Ready = ChatOutboxItem & { uri: string; path: string };

/** Where a message goes, and by whom. */
type Road = { roomId: string; userId: string; memberId: string };

/**
 * Takes a message all the way to the backend. What an attempt has got done is written into the item, so that the next
 * one repeats it under the same names, and the message is still one.
 */
export async function sendItem(road: Road, item: ChatOutboxItem, handlers: SendHandlers): Promise<Message> {
  const kind = kindOf(item);
  const message =
    kind === 'text'
      ? await sendMessage(road.roomId, road.memberId, item.body, item.localId, item.replyTo)
      : await sendFile(road, kind, await prepared(road, kind, item, handlers), handlers);
  if (kind !== 'text') wakeFor(road.roomId, kind);
  keepSent(road, message);
  return message;
}

/** Often no chat is open that would keep it, and the next one may open without a network. */
function keepSent({ roomId, userId }: Road, message: Message) {
  void addCachedMessage(userId, roomId, { ...message, senderUserId: message.senderUserId ?? userId });
}

const wakeFor = (roomId: string, kind: FileKind) => void wake({ kind: 'message', roomId, line: WAKE_LINES[kind] });

async function prepared(
  { roomId, userId }: Road,
  kind: FileKind,
  item: ChatOutboxItem,
  { change, progress }: SendHandlers,
): Promise<Ready> {
  if (!item.uri) throw new Error('The file for this message is gone.');
  let ready = { ...item, uri: item.uri };
  if (kind === 'video' && !item.prepared) {
    const video = await keptVideo(item.localId, item.uri, progress);
    change(video);
    await dropCached(item.uri); // not before the item names the new files: the app may be ended at any time
    progress(0);
    ready = { ...ready, ...video };
  }
  if (kind === 'video' && !ready.thumbUri) throw new Error('The files for this video are gone.');
  if (kind === 'file' && !(item.parts && canSendInBackground(item))) {
    const size = (await sizeOnDisk(item.uri)) ?? item.size ?? 0;
    await assertDocumentSendable(item.uri, size);
    change({ size, prepared: true });
    ready = { ...ready, size, prepared: true };
  }
  const path = item.path ?? mediaPathFor(roomId, userId, item.localId, extensionFor(kind, ready));
  if (!item.path) change({ path }); // before anything is uploaded there
  return { ...ready, path };
}

async function keptVideo(localId: string, picked: string, onProgress: (fraction: number) => void) {
  const { uri, thumbUri, durationMs } = await prepareChatVideo(picked, onProgress);
  return {
    uri: await keepFile(uri, localId, 'mp4'),
    thumbUri: await keepFile(thumbUri, `${localId}-thumb`, 'jpg'),
    durationMs,
    prepared: true,
  };
}

/** The extension under which a file is kept and stored. */
export function extensionFor(kind: FileKind, { uri, name }: { uri: string; name?: string }): string {
  if (kind === 'voice') return 'm4a';
  if (kind === 'video') return 'mp4';
  return kind === 'file' ? storageExtension(name ?? '') : extensionOf(uri).ext;
}

async function sendFile(
  { roomId, memberId }: Road,
  kind: FileKind,
  item: Ready,
  { change, progress, turn }: SendHandlers,
): Promise<Message> {
  const { localId: id, uri, path, body, peaks, thumbUri } = item;
  const picture = pictureOf(item);
  if (picture) holdSentPicture(id, picture); // the chat may hear of the message before this ends
  const isLong = kind === 'video' || kind === 'file';
  const onProgress = isLong ? progress : undefined;
  if (canSendInBackground(item)) {
    return sendHandedOff(roomId, memberId, item, { onProgress, turn, onParts: (parts) => change({ parts }) });
  }
  if (!isLong) {
    const row = { id, constellationId: roomId, senderMemberId: memberId, kind, path, body: body || null, peaks };
    return sendMediaMessage({ ...row, uri }, turn);
  }
  if (thumbUri) await uploadWithProgress(thumbPathFor(path), thumbUri, 'image/jpeg');
  await uploadWithProgress(path, uri, kind === 'video' ? 'video/mp4' : DOCUMENT_UPLOAD_TYPE, onProgress);
  await turn();
  return insertChatRow(roomId, memberId, item);
}

/** Takes an upload further that was handed to the phone. Answers what is left of the item; null when it is sent. */
export async function finishUpload(road: Road, item: ChatOutboxItem): Promise<ChatOutboxItem | null> {
  const kind = kindOf(item);
  if (kind === 'text' || !canSendInBackground(item)) return item;
  const end = await finishHandedOff(road.roomId, road.memberId, item);
  if (end.result !== 'sent') return end.entry;
  wakeFor(road.roomId, kind);
  keepSent(road, end.message);
  return null;
}

/** Takes a dropped message back from everybody, should it have arrived. Fails only when the backend can't be asked. */
export async function takeBack({ localId, path }: ChatOutboxItem): Promise<void> {
  try {
    await deleteMessageForEveryone(localId);
  } catch (error) {
    if (isUnreachable(error)) throw error;
    if (errorKind(error) !== 'not-allowed') report(error, 'rooms.discard'); // that one says that there is no such message
  }
  if (path) await discardMedia(path);
}

/** What a chat shows of a photo or a video. */
const pictureOf = ({ kind, uri, thumbUri }: ChatOutboxItem) => (kind === 'photo' ? uri : thumbUri);

export async function dropFiles(item: ChatOutboxItem): Promise<void> {
  const { localId, kind, uri, prepared: isPrepared } = item;
  const picture = pictureOf(item);
  if (kind === 'video' && uri && !isPrepared) await dropCached(uri);
  if (picture) dropSentPicture(localId, picture);
  if (uri !== picture) await dropFile(uri);
}
