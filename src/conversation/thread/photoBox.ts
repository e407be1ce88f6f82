import { within } from '@/within';

export type PhotoSize = { width: number; height: number };
export type PhotoBox = PhotoSize & { resizeMode: 'cover' | 'contain' };

export const PHOTO_WIDTH = 240;
const UNKNOWN: PhotoBox = { width: PHOTO_WIDTH, height: 180, resizeMode: 'cover' };
const FLATTEST = 0.5;
const TALLEST = 4 / 3;

/** The box that a photo is drawn in. One that is much flatter or taller than most keeps bands beside it. */
export function photoBox(size: PhotoSize | null | undefined): PhotoBox {
  if (!size || !(size.width > 0) || !(size.height > 0)) return UNKNOWN;
  const ratio = size.height / size.width;
  const drawn = within(ratio, FLATTEST, TALLEST);
  return {
    width: PHOTO_WIDTH,
    height: Math.round(PHOTO_WIDTH * drawn),
    resizeMode: drawn === ratio ? 'cover' : 'contain',
  };
}
