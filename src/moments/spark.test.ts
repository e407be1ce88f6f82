/*
 * Checks how a raw row becomes a moment and how its look is chosen. Unknown kinds, fonts and
 * grounds fall back to something that can be drawn instead of throwing.
 */
import { expect, it } from 'vitest';
import { fontFace, groundColors, groundImage, nextFont } from './momentLook';
import { momentWords, sparkOf } from './spark';

// Numbers may come as strings, and both edges, 0 and 1, still count as inside. One bad coordinate
// voids the whole point, and an empty string is not taken for 0.
it.each([
  ['0.5', 1, { x: 0.5, y: 1 }],
  [0, 0, { x: 0, y: 0 }],
  [1.01, 0.5, null],
  [0.5, -0.1, null],
  ['', 0.5, null],
  [null, 0.5, null],
])('places a caption at %j, %j: %j', (caption_x, caption_y, captionAt) => {
  expect(sparkOf({ caption_x, caption_y }).captionAt).toEqual(captionAt);
});

it('takes a moment of an unknown kind or look for plain words', () => {
  const spark = sparkOf({ kind: 'audio', body: 'hi', caption: 'there', text_font: 'comic', text_ground: 'dusk' });
  expect(spark).toMatchObject({ kind: 'text', font: null, ground: 'dusk' });
  expect(momentWords(spark)).toBe('hi');
  expect(momentWords({ ...spark, kind: 'photo' })).toBe('there');
});

it('goes round the fonts, and falls back to the first', () => {
  // The last font wraps round to the first, and an unknown font or none also leads to the first.
  expect(['clean', 'script', 'comic', null].map(nextFont)).toEqual(['serif', 'clean', 'clean', 'clean']);
  expect(fontFace('comic')).toEqual({ face: 'Geologica-Bold', scale: 1 });
});

it('draws a ground from the top left to the bottom right, and none that it does not know', () => {
  expect(groundImage('plum')).toBe('linear-gradient(160deg, #8A3468, #3B1530)');
  expect([groundImage('mud'), groundColors(null)]).toEqual([undefined, null]);
});
