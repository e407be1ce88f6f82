/*
 * Checks the edges of the sticker rules: where the square is cut, which pictures are refused and
 * how a label is shortened.
 */
import { expect, it } from 'vitest';
import { checkSticker, squareCrop, stickerLabel } from './stickerImage';

// 1000 by 800 leaves 200 pixels to spare: half of that is 100, a place of 2 counts as 1 and gives
// 200, and NaN counts as the middle.
it.each([
  [1000, 800, 0.5, 100, 0, 800],
  [1000, 800, undefined, 100, 0, 800],
  [1000, 800, 2, 200, 0, 800],
  [800, 1000, NaN, 0, 100, 800],
  [640, 640, 1, 0, 0, 640],
  [1, 1, 0.5, 0, 0, 1],
])('%s by %s pixels are cut at %s', (width, height, along, x, y, side) => {
  expect(squareCrop(width, height, along)).toEqual({ x, y, width: side, height: side });
});

// The third case is both too heavy and not square, which fixes the order: weight is judged first.
it.each([
  [0, 512, 512, "couldn't be read"],
  [NaN, 512, 512, "couldn't be read"],
  [102_401, 512, 500, 'too detailed'],
  [1, 512, 511, 'square'],
  [1, 95, 95, 'too small'],
])('%s bytes of %s by %s pixels are no sticker', (bytes, width, height, why) => {
  expect(() => checkSticker(bytes, width, height)).toThrow(why);
  expect(() => checkSticker(102_400, 96, 96)).not.toThrow();
});

it('cuts a label between two characters', () => {
  // The emoji takes two UTF-16 units, 60 and 61, so a plain cut at 60 would leave half of it.
  expect(stickerLabel(`${'a'.repeat(59)}😀`)).toBe('a'.repeat(59));
  expect(stickerLabel(' \n ')).toBeNull();
});
