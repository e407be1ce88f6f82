/*
 * Prepares attachments for a chat, uploads them and writes their messages. A picked video is
 * compressed in passes, checked for size, place and length, and given a thumbnail; a document is
 * only scanned, part by part. What the user can be told about is thrown as `AttachRefused`, and
 * unexpected failures are reported first. Uploading and writing the row are separate steps: the
 * row names a path, so the file has to be stored before it.
 */
import { report } from '@/backend/client/report';
import { SUPABASE_ANON_KEY, SUPABASE_URL, supabase } from '@/backend/client/supabase';
import { insertMessage } from '@/backend/data/insertMessage';
import { cleanMomentPhoto } from '@/backend/media/photoPicking';
import { dropCached } from '@/backend/media/videoCache';
import {
  ATTACH_REFUSED,
  AttachRefused,
  CHAT_VIDEO_MAX_MS,
  CHAT_VIDEO_MAX_PASSES,
  FIRST_VIDEO_PASS,
  nextVideoPass,
  samePass,
  sizeRefusal,
} from '@/backend/models/attachments';
import { fieldsIn, looseText } from '@/backend/models/fields';
import { safeFileName } from '@/backend/models/fileNames';
import { isAlreadyUploaded } from '@/backend/models/mediaPath';
import type { Message, MessageFile } from '@/backend/models/message';
import { ATTACHMENT_COLUMNS } from '@/backend/models/messageColumns';
import { assertPhotoSendable, MomentRefused } from '@/backend/models/momentLimits';
import { scanMp4 } from '@/backend/models/mp4Scan';
import { files } from '@/platform/files/files';
import { upload } from '@/platform/files/transfers';
import { holdingRestart } from '@/restartHold';
import { videoFiles } from '@/platform/pictures/videoFiles';
import { chunkPlan, scanChunk } from './locationScan';

type PreparedVideo = { uri: string; thumbUri: string; durationMs: number };
type Progress = (fraction: number) => void;

/** How much longer than the limit a copy may come out. */
const SLACK_MS = 1_000;

/**
 * Compresses a picked video until it may be sent, and draws its thumbnail. Throws `AttachRefused` when that can't be;
 * then nothing is left behind.
 */
export async function prepareChatVideo(picked: string, onProgress?: Progress): Promise<PreparedVideo> {
  // This stays outside the `try`: when compressing throws, there is no copy here to drop.
  const uri = await compressed(picked, onProgress);
  try {
    // Full progress means that compressing is over; the checks below may still refuse the video.
    onProgress?.(1);
    const durationMs = await checkedLength(uri);
    return { uri, thumbUri: await thumbnailOf(uri), durationMs };
  } catch (error) {
    // A refused thumbnail ends up here as well, so the copy goes with it. The picked video is left
    // alone.
    await dropCached(uri);
    throw error;
  }
}

/**
 * Each pass starts from the picked video, not from the last copy, so losses don't add up. The
 * result can still be too large after the last pass; `checkedLength` refuses it then.
 */
async function compressed(picked: string, onProgress?: Progress): Promise<string> {
  let pass = FIRST_VIDEO_PASS;
  for (let number = 0; ; number++) {
    const copy = await videoFiles
      .compress(picked, pass, (fraction) => onProgress?.(overall(number, fraction)))
      .catch((error: unknown) => {
        report(error, 'chat.video.compress');
        throw new AttachRefused(ATTACH_REFUSED.videoUnmade);
      });
    // A size that can't be told counts as the largest, so it never passes for a copy that fits.
    const size = (await sizeOnDisk(copy)) ?? Number.MAX_SAFE_INTEGER;
    // With four passes, `number` runs from 0 to 3, and at 3 there is no next one.
    const next = number + 1 < CHAT_VIDEO_MAX_PASSES ? nextVideoPass(pass, size) : null;
    // The same settings again would only make the same copy, so the loop ends early.
    if (!next || samePass(next, pass)) return copy;
    // Dropped before the next pass starts: if that one fails, no earlier copy is left behind, and
    // two copies never share the disk.
    await dropCached(copy);
    pass = next;
  }
}

/** How far all passes are together. Mostly there is only the first, so the others share the smaller part. */
const overall = (pass: number, fraction: number) =>
  pass === 0 ? 0.6 * fraction : 0.6 + (0.4 * (pass - 1 + fraction)) / (CHAT_VIDEO_MAX_PASSES - 1);

async function checkedLength(uri: string): Promise<number> {
  // The size comes first, so a copy that is refused for it is never read into memory.
  refuseFor(sizeRefusal(await sizeOnDisk(uri)));
  const scan = scanMp4(await files.readBytes(uri));
  if (!scan.ok && scan.why === 'location') {
    report(new Error('chat video copy carried a location'), 'chat.video.location');
    throw new AttachRefused(ATTACH_REFUSED.videoLocation);
  }
  if (!scan.ok) throw new AttachRefused(ATTACH_REFUSED.videoUnreadable);
  // The limit itself still passes: with 420,000 ms allowed and 1,000 of slack, 421,000 is accepted
  // and 421,001 is not.
  if (scan.durationMs > CHAT_VIDEO_MAX_MS + SLACK_MS) throw new AttachRefused(ATTACH_REFUSED.videoTooLong);
  // Whole milliseconds, and at least 1: a length of 0.3 would otherwise be rounded to 0.
  return Math.max(1, Math.round(scan.durationMs));
}

async function thumbnailOf(uri: string): Promise<string> {
  // The files that `finally` has to drop. Each is added as soon as it exists, so a failure at any
  // later step still finds it.
  const made: string[] = [];
  try {
    const [still] = await videoFiles.stills({ uri }, [0]);
    if (!still) throw new Error('The video has no picture.');
    made.push(still.uri);
    const thumbnail = await cleanMomentPhoto(still.uri, still.width, still.height);
    made.push(thumbnail.uri);
    assertPhotoSendable(await files.readBytes(thumbnail.uri));
    // Takes the thumbnail off the list once it has passed, since the caller owns it now. Only the
    // still is dropped then; after a failure, both are.
    made.pop();
    return thumbnail.uri;
  } catch (error) {
    // A refusal already has a sentence for the user, so it is passed on under the type that
    // callers expect, without a report.
    if (error instanceof MomentRefused) throw new AttachRefused(error.message);
    report(error, 'chat.video.thumb');
    throw new AttachRefused(ATTACH_REFUSED.videoUnmade);
  } finally {
    await Promise.all(made.map(dropCached));
  }
}

function refuseFor(sentence: string | null): void {
  if (sentence) throw new AttachRefused(sentence);
}

/** Throws `AttachRefused` when a document may not be sent: for its size on the phone, or for a place in it. */
export async function assertDocumentSendable(uri: string, size: number): Promise<void> {
  refuseFor(sizeRefusal(size));
  // One part is read at a time, so a large document is never in memory as a whole. The plan rests
  // on the `size` that the caller gives; it isn't measured again here. The first part with a
  // finding ends the scan.
  for (const { position, length, owned } of chunkPlan(size)) {
    const found = scanChunk(await bytesAt(uri, position, length), owned);
    await new Promise((resolve) => setTimeout(resolve)); // the screen goes on moving meanwhile
    if (found === 'location') throw new AttachRefused(ATTACH_REFUSED.fileLocation);
    if (found === 'unreadable') throw new AttachRefused(ATTACH_REFUSED.fileUnreadable);
  }
}

async function bytesAt(uri: string, from: number, length: number): Promise<Uint8Array> {
  try {
    return await files.readPart(uri, from, length);
  } catch (error) {
    report(error, 'chat.file.read');
    throw new AttachRefused(ATTACH_REFUSED.fileUnreadable);
  }
}

/** In bytes; null when there is no such file, or its size can't be told. */
export const sizeOnDisk = (uri: string): Promise<number | null> => files.size(uri).catch(() => null);

/** Uploads a file while the app runs. One that is there already was stored by an earlier attempt. */
export async function uploadWithProgress(
  path: string,
  uri: string,
  contentType: string,
  onProgress?: Progress,
): Promise<void> {
  const { data } = await supabase.auth.getSession();
  if (!data.session) throw new Error('Not signed in.');
  // Each segment is encoded by itself so that the slashes stay: `a b/c#.pdf` becomes
  // `a%20b/c%23.pdf`.
  const object = path.split('/').map(encodeURIComponent).join('/');
  // Without upsert, storage refuses a path that is taken instead of overwriting it. A repeated
  // attempt relies on that refusal, which counts as success further down.
  const sending = upload(`${SUPABASE_URL}/storage/v1/object/media/${object}`, uri, {
    method: 'POST',
    headers: {
      Authorization: `Bearer ${data.session.access_token}`,
      apikey: SUPABASE_ANON_KEY,
      'Content-Type': contentType,
      'x-upsert': 'false',
      'cache-control': 'max-age=3600',
    },
    onProgress,
  });
  const { status, body } = await holdingRestart(sending);
  if (status >= 200 && status < 300) return;
  const answer = fieldsIn(body); // none from something between the phone and the backend
  // An answer without a message still gets a readable one, such as "Upload refused (502)."
  const message = looseText(answer.message) || `Upload refused (${status}).`;
  const refusal = { status, statusCode: answer.statusCode ?? status, error: answer.error, message };
  // The fields of the refusal are copied onto the error, so a caller can tell a status from a lost
  // connection.
  if (!isAlreadyUploaded(refusal)) throw Object.assign(new Error(message), refusal);
}

/**
 * `kind` decides which details a row has, so a video can't carry a file's name, nor a document a
 * thumbnail.
 */
type AttachmentRow = { id: string; constellationId: string; senderMemberId: string; path: string } & (
  | { kind: 'video'; durationMs?: number | null; thumbPath?: string | null }
  | { kind: 'file'; file: MessageFile }
);

const COLUMNS = `id, constellation_id, sender_member_id, kind, body, media_path, flare_id, created_at, ${ATTACHMENT_COLUMNS}`;

/** Writes the message of a video or a document that is stored already. */
export function insertAttachmentRow(row: AttachmentRow): Promise<Message> {
  const details =
    row.kind === 'video'
      ? { media_ms: row.durationMs ?? null, media_thumb_path: row.thumbPath ?? null }
      : { file_name: safeFileName(row.file.name), file_size: row.file.size, file_mime: row.file.mime };
  // The id is the caller's own, so a second attempt names the same message and not a new one. The
  // kind-specific columns are spread in last.
  const message = {
    id: row.id,
    constellation_id: row.constellationId,
    sender_member_id: row.senderMemberId,
    kind: row.kind,
    media_path: row.path,
    body: null,
    ...details,
  };
  return insertMessage(message, COLUMNS);
}
