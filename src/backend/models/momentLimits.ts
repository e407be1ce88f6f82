import type { Bytes } from './bytes';
import { scanJpeg } from './jpegScan';
import { scanMp4 } from './mp4Scan';

/** Code units, as caption fields count them. */
export const CAPTION_MAX = 140;
export const VIDEO_MAX_SECONDS = 30;
/** Half a second more than the limit that people are told. */
export const VIDEO_MAX_MS = 30_500;
/** Bits per second. */
export const VIDEO_BITRATE = 1_500_000;
export const VIDEO_LONG_SIDE = 1_280;
export const PHOTO_LONG_SIDE = 1_600;
export const FILE_MAX_BYTES = 20_971_520;

export const REFUSED = {
  location: "This video still has a location in it, so we didn't send it.",
  unreadable: "We couldn't check this video, so we didn't send it.",
  tooLong: 'That video is over 30 seconds. Choose a shorter one.',
  tooLarge: 'That file is too big to send. Nothing was sent.',
} as const;

const PHOTO_REFUSED = {
  location: "This photo still has a location in it, so we didn't send it.",
  unreadable: "We couldn't check this photo, so we didn't send it.",
} as const;

/** A file that will never be sent. The message is the sentence for the user. */
export class MomentRefused extends Error {}

/** Throws unless the JPEG can be read and holds no place. */
export function assertPhotoSendable(bytes: Bytes): void {
  const found = scanJpeg(bytes);
  if (found !== 'clean') throw new MomentRefused(PHOTO_REFUSED[found]);
}

/** The video's length in whole milliseconds. Throws unless it is short and small enough and holds no place. */
export function assertVideoSendable(bytes: Bytes): number {
  if (bytes.byteLength > FILE_MAX_BYTES) throw new MomentRefused(REFUSED.tooLarge);
  const scan = scanMp4(bytes);
  if (!scan.ok) throw new MomentRefused(REFUSED[scan.why]);
  if (scan.durationMs > VIDEO_MAX_MS) throw new MomentRefused(REFUSED.tooLong);
  if (scan.durationMs < 1) throw new MomentRefused(REFUSED.unreadable);
  return Math.round(scan.durationMs);
}
