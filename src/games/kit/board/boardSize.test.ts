/*
 * Pins down how boardSize weighs width, height, the widest board and the smallest cell for a
 * finger.
 */
import { expect, it } from 'vitest';
import { boardSize } from './boardSize';

const three = { cols: 3, rows: 3 };
const seven = { cols: 7, rows: 6 };

// Seven columns at 412 by 600 would get 52.57 by width but 39.5 by height, so the cell is held at
// 44.
it.each([
  ['a phone', 390, 844, 363, three, 115],
  ['a phone', 390, 844, 363, seven, 49],
  ['a phone with the voice strip open', 390, 844, 458, seven, 49],
  ['a low window, which leaves cells for a finger', 412, 600, 363, seven, 44],
  ['a low window', 412, 600, 363, three, 79],
  ['a window too narrow even for that', 320, 480, 302, seven, 39],
  ['a tablet', 800, 1280, 306, three, 186],
  ['a tablet', 800, 1280, 306, seven, 80],
  ['no window at all', 0, 0, 300, three, 0],
])('on %s of %i by %i with %i taken fits %j as cells of %i', (_, width, height, reserved, grid, cell) => {
  expect(boardSize({ window: { width, height }, gutter: 22, reserved, ...grid })).toEqual({
    cell,
    width: cell * grid.cols,
    height: cell * grid.rows,
  });
});
