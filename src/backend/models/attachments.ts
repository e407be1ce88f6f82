import { from0To1 } from '@/within';

/** Bytes of anything sent in a chat. */
export const CHAT_FILE_MAX_BYTES = 52_428_800;
export const CHAT_VIDEO_MAX_MS = 420_000;
/** Photos, videos or documents taken from one pick. */
export const CHAT_PICK_LIMIT = 10;

/** What a video is compressed to: bits per second, and pixels on the long side. */
export type VideoPass = { bitRate: number; longSide: number };

const CHAT_VIDEO_BITRATE = 1_800_000;
const CHAT_VIDEO_LONG_SIDE = 1_280;
export const FIRST_VIDEO_PASS: VideoPass = { bitRate: CHAT_VIDEO_BITRATE, longSide: CHAT_VIDEO_LONG_SIDE };
const CHAT_VIDEO_MIN_BITRATE = 250_000;
/** The first one included. */
export const CHAT_VIDEO_MAX_PASSES = 4;

/** The lowest bitrate that each size is used with. */
const LADDER: readonly VideoPass[] = [
  { longSide: 1_280, bitRate: 1_000_000 },
  { longSide: 960, bitRate: 700_000 },
  { longSide: 854, bitRate: 500_000 },
  { longSide: 640, bitRate: CHAT_VIDEO_MIN_BITRATE },
];
/** A compressor overshoots, so it is asked for a little less than what would fit. */
const HEADROOM = 0.85;

export const ATTACH_REFUSED = {
  tooLarge: "This file is over 50 MB, so it can't be sent.",
  empty: "That file is empty, so it wasn't sent.",
  videoTooLong: "That video is over 7 minutes, so it wasn't sent. Choose a shorter one.",
  videoLocation: "This video still has a location in it, so we didn't send it.",
  videoUnreadable: "We couldn't check this video, so we didn't send it.",
  videoUnmade: "We couldn't get this video ready to send. Try another one.",
  fileLocation: "This file has a location inside it, so we didn't send it.",
  fileUnreadable: "We couldn't check this file, so we didn't send it.",
  photoUnreadable: "We couldn't open that photo, so it wasn't sent.",
} as const;

/** An attachment that will never be sent. The message is the sentence for the user. */
export class AttachRefused extends Error {}

/**
 * How to compress a video again after a pass whose result was too large; null when it wasn't. The same pass comes back
 * when nothing lower is left.
 */
export function nextVideoPass(pass: VideoPass, size: number): VideoPass | null {
  if (!Number.isFinite(size) || size <= CHAT_FILE_MAX_BYTES) return null;
  const fitting = Math.floor((pass.bitRate * CHAT_FILE_MAX_BYTES * HEADROOM) / size);
  const bitRate = Math.min(fitting, pass.bitRate - 1);
  const rung = LADDER.find((one) => one.longSide <= pass.longSide && one.bitRate <= bitRate);
  if (rung) return { bitRate, longSide: rung.longSide };
  const lowest = { bitRate: CHAT_VIDEO_MIN_BITRATE, longSide: 640 };
  return lowest.bitRate < pass.bitRate || lowest.longSide < pass.longSide ? lowest : pass;
}

export const samePass = (a: VideoPass, b: VideoPass): boolean => a.bitRate === b.bitRate && a.longSide === b.longSide;

/** Why a file of this size can't be sent, if it can't. An unknown size is no reason. */
export function sizeRefusal(size: number | null | undefined): string | null {
  if (!isKnown(size)) return null;
  if (size <= 0) return ATTACH_REFUSED.empty;
  return size > CHAT_FILE_MAX_BYTES ? ATTACH_REFUSED.tooLarge : null;
}

export const videoLengthRefusal = (ms: number | null | undefined): string | null =>
  isKnown(ms) && ms > CHAT_VIDEO_MAX_MS ? ATTACH_REFUSED.videoTooLong : null;

const isKnown = (value: number | null | undefined): value is number => Number.isFinite(value);

/** How a message on its way reads, with the fraction sent once it is known. */
export function sendingLine(fraction: number | null | undefined, isPreparing = false): string {
  if (isPreparing) return 'Getting it ready';
  return isKnown(fraction) ? `Sending ${Math.floor(from0To1(fraction) * 100)}%` : 'Sending';
}
