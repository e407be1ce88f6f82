import type { Bytes } from '@/backend/models/bytes';
import { scanMp4 } from '@/backend/models/mp4Scan';
import type { VideoCropPlan } from '@/platform/pictures/videoCrop.types';
import type { CropFractions } from './cropMath';

const MIN_CROP_FRACTION = 0.1;
/** Pixels of the video, on either side. */
const MIN_CROP_PX = 64;
const MIN_CLIP_MS = 500;
/** Pixels. A smaller crop is never enlarged. */
const CROP_LONG_SIDE = 1_920;
/** Bits per second. */
const CROP_BITRATE = 6_000_000;
/** What adding fractions may overshoot by. */
const SLACK = 1e-6;

type CropCode = 'invalid' | 'unavailable' | 'failed' | 'busy' | 'cancelled' | 'unreadable' | 'location';

/** The message is the sentence for the user. */
export class VideoCropError extends Error {
  override name = 'VideoCropError';
  constructor(
    readonly code: CropCode,
    message: string,
  ) {
    super(message);
  }
}

/** What to keep of a video. Times are in ms; without them it is kept from its beginning, and to its end. */
export type CropOptions = {
  rect: CropFractions;
  startMs?: number;
  endMs?: number;
  /** Told fractions from 0 to 1. */
  onProgress?: (fraction: number) => void;
};

type VideoProbe = { width: number; height: number; durationMs?: number | null };

function refuseIf(isWrong: boolean, why: string) {
  if (isWrong) throw new VideoCropError('invalid', why);
}

function validateCropOptions({ rect, startMs, endMs }: CropOptions): void {
  const { x, y, width, height } = rect;
  refuseIf(![x, y, width, height].every(Number.isFinite), 'The crop needs four numbers.');
  refuseIf(x < 0 || y < 0, 'The crop starts outside the picture.');
  refuseIf(Math.min(width, height) < MIN_CROP_FRACTION, 'The crop is too small.');
  refuseIf(Math.max(x + width, y + height) > 1 + SLACK, 'The crop runs outside the picture.');
  refuseIf(startMs !== undefined && !(Number.isFinite(startMs) && startMs >= 0), 'The start is not a time.');
  if (endMs === undefined) return;
  refuseIf(!(Number.isFinite(endMs) && endMs > 0), 'The end is not a time.');
  refuseIf(endMs <= (startMs ?? 0), 'The start has to come before the end.');
  refuseIf(endMs - (startMs ?? 0) < MIN_CLIP_MS, 'The kept part is too short.');
}

/** What the phone is asked to write. Throws a `VideoCropError` when the video can't be cut so. */
export function planCrop(options: CropOptions, probe: VideoProbe, jobId: string): VideoCropPlan {
  validateCropOptions(options);
  refuseIf(!(probe.width > 0 && probe.height > 0), 'The video has no picture size.');
  const [x, y] = [Math.min(1, options.rect.x), Math.min(1, options.rect.y)];
  const width = Math.min(1 - x, options.rect.width);
  const height = Math.min(1 - y, options.rect.height);
  const [cropW, cropH] = [width * probe.width, height * probe.height];
  refuseIf(Math.min(cropW, cropH) < MIN_CROP_PX, 'The crop is too small.');
  const scale = Math.min(1, CROP_LONG_SIDE / Math.max(cropW, cropH));
  return {
    jobId,
    left: 2 * x - 1,
    right: 2 * (x + width) - 1,
    top: 1 - 2 * y,
    bottom: 1 - 2 * (y + height),
    outWidth: evenPixels(cropW * scale),
    outHeight: evenPixels(cropH * scale),
    ...keptTimes(options, probe.durationMs),
    videoBitrate: CROP_BITRATE,
  };
}

const evenPixels = (length: number): number => Math.max(2, 2 * Math.round(length / 2));

/** An end of 0 is the end of the video. */
function keptTimes({ startMs = 0, endMs = 0 }: CropOptions, length: number | null | undefined) {
  let end = endMs;
  if (length && Number.isFinite(length) && length > 0) {
    refuseIf(startMs >= length, 'The start is after the end of the video.');
    end = Math.min(end, length);
    refuseIf((end || length) - startMs < MIN_CLIP_MS, 'The kept part is too short.');
  }
  return { startMs: Math.round(startMs), endMs: Math.round(end) };
}

/** The length of a video that was cut, in ms. Throws a `VideoCropError` when it can't be shared. */
export function checkCropOutput(bytes: Bytes): number {
  if (bytes.byteLength === 0) throw new VideoCropError('unreadable', 'The cropped video is empty.');
  const scan = scanMp4(bytes);
  if (!scan.ok) {
    throw scan.why === 'location'
      ? new VideoCropError('location', 'The cropped video still has a location in it.')
      : new VideoCropError('unreadable', "We couldn't check the cropped video.");
  }
  if (scan.durationMs < 1) throw new VideoCropError('unreadable', 'The cropped video has no length.');
  return Math.round(scan.durationMs);
}

export function cropCodeFor(code: unknown): CropCode {
  if (code === 'ERR_VIDEO_CROP_BUSY') return 'busy';
  return code === 'ERR_VIDEO_CROP_CANCELLED' ? 'cancelled' : 'failed';
}
