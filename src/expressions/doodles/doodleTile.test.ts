/*
 * Holds the tile to exact numbers, since it is drawn from a seed and any change in the order of
 * draws moves everything after it. The rest checks the mix of drawings, the copies that cover a
 * view, and the heart's outline.
 */
import { expect, it } from 'vitest';
import { layoutTile, tileOrigins } from './doodleTile';
import { GLYPHS, heart } from './glyphs';

const names = (seed?: number) => layoutTile(seed).glyphs.map(({ name }) => name);

it('lays out the same tile on every phone', () => {
  const { glyphs, dots } = layoutTile();
  expect(glyphs.slice(0, 3)).toMatchObject([
    { name: 'planet', x: 17.56, y: 15.17, rotate: 14.1, scale: 1.15 },
    { name: 'two hearts', x: 56.21, y: 16.99, rotate: -19 },
    { name: 'hex face', x: 87.76, y: 20.69, rotate: -17 },
  ]);
  expect(glyphs.at(-1)).toMatchObject({ name: 'question', x: 2.15, y: 268.37, rotate: 8.7 }); // around the edge
  expect(dots).toHaveLength(204);
  expect(dots.filter(({ r }) => r > 1)).toHaveLength(46);
});

it('shows every drawing, and none next to itself', () => {
  expect(new Set(names())).toEqual(new Set(GLYPHS.map(({ name }) => name)));
  // The first round uses up indexes 0 to 55, one for each of the 56 drawings, so the second begins
  // at 56.
  expect(names().slice(56, 60)).toEqual(['zigzag', 'grid', 'sparkle', 'headphones']);
  // These two lie on either side of the join between rounds, the one place where a drawing could
  // follow itself.
  expect(names(28).slice(55, 57)).toEqual(['paper plane', 'coffee']);
});

it('covers a view from above its top left corner', () => {
  const origins = tileOrigins(400, 800);
  // Across, 400 / 288 rounds up to 2, and down, 800 / 288 rounds up to 3. Two more each way make 4
  // * 5 = 20.
  expect(origins).toHaveLength(20);
  expect([origins[0], origins[1], origins.at(-1)]).toEqual([
    [-288, -288],
    [0, -288],
    [576, 864],
  ]);
  expect([...tileOrigins(0, 800), ...tileOrigins(400, -1)]).toEqual([]);
});

it('draws hearts of any size', () => {
  expect(heart(12, 12, 18)).toMatch(/^M12 20 C12 20 3 14.5 3 8.8 C\S+ \S+ \S+ \S+ \S+ \S+ C\S+ \S+ \S+ \S+ 12 6.6 /);
});
