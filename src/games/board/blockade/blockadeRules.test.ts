/*
 * Holds the rules of the board to worked positions: where a pawn can step, how long its way is,
 * which walls fit or shut someone in, and how the board turns for a seat. Steps and distances also
 * run through the shared cases in `cases.json`. The last tests tie wall codes to points on the
 * drawn board.
 */
import { expect, it } from 'vitest';
import {
  cellFromView,
  cellToView,
  checkWall,
  distance,
  parseBoard,
  pathOf,
  targets,
  wallAt,
  wallFits,
  wallFromView,
  wallRect,
  wallToView,
} from './blockadeRules';
import cases from './cases.json';

// supabase/tests plays the same cases.
it('steps and measures ways as the server does', () => {
  for (const { at, walls, seat, ...expected } of cases) {
    const board = { at, walls };
    // The rest of a case is compared whole, so the targets must also come in the same order.
    expect({ targets: targets(board, seat), distance: distance(walls, at[seat - 1] ?? -1, seat) }).toEqual(expected);
  }
});

// In the third row wall 123 lies under row 2, columns 3 and 4, between cells 31 and 22. The jump
// from 40 over 31 is closed, so 30 and 32 take its place.
it.each<[why: string, at: number[], walls: number[], seat: number, cells: number[]]>([
  ['up, left and right from the lowest row', [76, 4], [], 1, [67, 75, 77]],
  ['straight over a pawn', [40, 31], [], 1, [22, 49, 39, 41]],
  ['beside a pawn with a wall behind it', [40, 31], [123], 1, [30, 32, 49, 39, 41]],
  ['beside a pawn at the edge', [0, 1], [], 2, [10, 9, 2]],
  ['nowhere from a closed corner', [72, 63, 54], [250, 270], 1, []],
])('steps %s', (_, at, walls, seat, cells) => {
  expect(targets({ at, walls }, seat)).toEqual(cells);
});

it('finds no way from outside the board, and an empty one from the goal', () => {
  // Cell 4 is already in seat 1's goal row, so its way is empty, not null.
  expect([pathOf([], -1, 1), pathOf([], 81, 1), pathOf([], 4, 1)]).toEqual([null, null, []]);
});

// Beside 133, wall 132 shares a stretch and 233 crosses its middle, while 131 and 135 just meet
// its ends.
it.each<[laid: number[], fits: number[], not: number[]]>([
  [[], [100, 177, 200, 277], [108, 180, 300, 99]],
  [[133], [131, 135, 223], [133, 132, 134, 233]],
  [[233], [213, 253, 132], [223, 243, 133]],
])('beside %j fit %j, and not %j', (laid, fits, not) => {
  // Filtering leaves the codes that break the rule, so a failure shows which they are.
  expect(fits.filter((wall) => !wallFits(laid, wall))).toEqual([]);
  expect(not.filter((wall) => wallFits(laid, wall))).toEqual([]);
});

/** Seats 1 and 2 at their starts, with one wall each and these on the board. */
const boardOf = (...walls: number[]) =>
  parseBoard([10, 76, 4, -1, -1, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, ...walls.map((wall) => 2000 + wall)]);

it('lets nobody shut anybody in, and tells how much longer the ways become', () => {
  expect(checkWall(boardOf(), 1, 103)).toEqual({ ok: true, before: [8, 8, -1, -1], after: [9, 9, -1, -1] });
  // Wall 108 wouldn't fit either, but the count is checked first and seat 2 has 0 left on this
  // board.
  expect(checkWall(boardOf(), 2, 108)).toEqual({ ok: false, why: 'none_left' });
  expect(checkWall(boardOf(103), 1, 103)).toEqual({ ok: false, why: 'illegal' });
  // Four cells around seat 2's pawn, with the last side still open, and then closed.
  expect(checkWall(boardOf(202), 1, 113)).toMatchObject({ ok: true });
  // Walls 202, 204 and 113 close off cells 3, 4, 12 and 13, with seat 2's pawn on 4.
  expect(checkWall(boardOf(202, 204), 1, 113)).toEqual({ ok: false, why: 'sealed' });
});

it('turns the board so that each seat starts below and goes up', () => {
  expect([76, 4, 36, 44].map((cell, at) => cellToView(cell, at + 1))).toEqual([76, 76, 76, 76]);
  expect(wallToView(100, 4)).toBe(207);
  // Seat 0 gets no turns, and cell -1 must come through unchanged.
  for (const seat of [0, 1, 2, 3, 4]) {
    for (let cell = -1; cell < 81; cell++) expect(cellFromView(cellToView(cell, seat), seat)).toBe(cell);
    for (const wall of [100, 107, 135, 177, 200, 270, 264]) {
      expect(wallFromView(wallToView(wall, seat), seat)).toBe(wall);
    }
  }
});

it('finds the wall under a finger, and the nearest one beside the board', () => {
  // Both corners lie beyond the outermost middles, so the places are clamped to 0 and 7.
  expect([wallAt(0, 0, 1), wallAt(338, 338, 2)]).toEqual([100, 277]);
  for (const wall of [100, 134, 177, 200, 251, 277]) {
    const { left, top, width, height } = wallRect(wall);
    expect(wallAt(left + width / 2, top + height / 2, wall < 200 ? 1 : 2)).toBe(wall);
  }
});
