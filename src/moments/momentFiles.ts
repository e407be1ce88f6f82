import { myUserId } from '@/backend/client/currentUser';
import { reported } from '@/backend/client/report';
import {
  assertPhotoSendable,
  assertVideoSendable,
  FILE_MAX_BYTES,
  MomentRefused,
  REFUSED,
} from '@/backend/models/momentLimits';
import { files } from '@/platform/files/files';
import { playersSendHeaders } from '@/platform/pictures/playerHeaders';
import type { VideoSource } from '@/platform/pictures/video.types';
import { signedUrl } from '@/backend/media/signedAddresses';
import { steadySource } from '@/backend/media/steadySource';
import { removeFiles, stamp, storeFile, storeOnce } from '@/backend/media/storedFiles';

type MomentFile = { kind: string; uri: string };

/** A video's length in ms. Throws `MomentRefused` when the file must not or can't be sent. */
export const checkMomentFile = async (file: MomentFile): Promise<number | null> => (await checked(file)).durationMs;

/** Checks a moment's file, uploads it and answers a video's length in ms. */
export async function uploadMomentFile({ path, ...file }: MomentFile & { path: string }): Promise<number | null> {
  const { bytes, durationMs } = await checked(file);
  await storeOnce('moments', path, bytes, file.kind === 'video' ? 'video/mp4' : 'image/jpeg');
  return durationMs;
}

async function checked({ kind, uri }: MomentFile) {
  const bytes = await files.readBytes(uri);
  if (bytes.length === 0) throw new MomentRefused(REFUSED.unreadable);
  if (bytes.length > FILE_MAX_BYTES) throw new MomentRefused(REFUSED.tooLarge);
  if (kind === 'photo') assertPhotoSendable(bytes);
  return { bytes, durationMs: kind === 'video' ? assertVideoSendable(bytes) : null };
}

/** Never fails. */
export async function removeMomentFile(path: string): Promise<void> {
  await removeFiles('moments', [path]).catch(reported('moment.remove'));
}

/** What a player needs to show a moment's video. */
export async function momentSource(path: string): Promise<VideoSource> {
  if (playersSendHeaders) return { ...(await steadySource('moments', path)), isKept: true };
  const uri = await signedUrl('moments', path);
  if (!uri) throw new Error('The video can’t be opened.');
  return { uri };
}

/** Uploads a photo for a couple's memories and answers where it lies. */
export async function uploadMemoryPhoto(roomId: string, uri: string): Promise<string> {
  const me = await myUserId();
  const bytes = await files.readBytes(uri);
  if (bytes.length > FILE_MAX_BYTES) throw new MomentRefused(REFUSED.tooLarge);
  assertPhotoSendable(bytes);
  const path = `${roomId}/${me}/memory-${stamp()}.jpg`;
  await storeFile('media', path, bytes, 'image/jpeg');
  return path;
}
