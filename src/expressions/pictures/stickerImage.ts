import { cutText } from '@/cutText';
import { from0To1 } from '@/within';

/** Pixels of each side. */
export const STICKER_SIDE = 512;
const LEAST_SIDE = 96;
const MOST_BYTES = 102_400;
export const STICKER_LABEL_MAX = 60;

const REFUSED = {
  empty: "That picture couldn't be read. Try another one.",
  too_large: 'That picture is too detailed to make a small sticker. Try a simpler one.',
  not_square: "That sticker didn't come out square. Try again.",
  too_small: 'That picture is too small for a sticker.',
  full: 'Your stickers are full. Remove one to add another (you can keep 120).',
  unreadable: "That sticker couldn't be read. Try again.",
};

/** Why there is no sticker, in words for the user. */
export class StickerRefused extends Error {
  override name = 'StickerRefused';
  constructor(readonly why: keyof typeof REFUSED) {
    super(REFUSED[why]);
  }
}

/** The largest square of a picture. `along` says where on its longer side it is cut, from 0 to 1. */
export function squareCrop(width: number, height: number, along = 0.5) {
  const side = Math.max(1, Math.floor(Math.min(width, height)));
  const part = Number.isFinite(along) ? from0To1(along) : 0.5;
  const start = (length: number) => Math.round(Math.max(0, length - side) * part);
  return { x: start(width), y: start(height), width: side, height: side };
}

/** Throws what is wrong with a sticker's picture. */
export function checkSticker(bytes: number, width: number, height: number): void {
  if (!(bytes > 0 && bytes < Infinity)) throw new StickerRefused('empty');
  if (bytes > MOST_BYTES) throw new StickerRefused('too_large');
  if (width !== height) throw new StickerRefused('not_square');
  if (width < LEAST_SIDE) throw new StickerRefused('too_small');
}

/** What a sticker shows, as it is stored; null when the user says nothing. */
export const stickerLabel = (text: string): string | null =>
  cutText(text.replace(/\s+/g, ' ').trim(), STICKER_LABEL_MAX).trim() || null;
