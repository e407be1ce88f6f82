/*
 * Checks the line rules against a second, independent way of finding lines. Instead of the fixed
 * list and the direction steps of lineRules, linesOf groups cells into runs and cuts each run into
 * windows. The other tests cover which line is named first, draws and falling pieces.
 */
import { expect, it } from 'vitest';
import { type LineKind, dropRow, gridOf, winnerOf, winningLine } from './lineRules';

/** All lines of a board, found as runs in its rows, columns and both kinds of diagonals. */
function linesOf(kind: LineKind): number[][] {
  const { cols, rows } = gridOf(kind);
  const length = kind === 'tictactoe' ? 3 : 4;
  const cells = Array.from({ length: cols * rows }, (_, cell) => ({
    cell,
    row: Math.floor(cell / cols),
    col: cell % cols,
  }));
  const runs = new Map<string, number[]>();
  for (const { cell, row, col } of cells) {
    // Row minus column stays the same along a diagonal that falls to the right, row plus column
    // along one that rises: cells 0, 8 and 16 of connect four all share 'fall 0'.
    for (const key of [`row ${row}`, `col ${col}`, `fall ${row - col}`, `rise ${row + col}`]) {
      runs.set(key, [...(runs.get(key) ?? []), cell]);
    }
  }
  // A run of 7 cells with lines of 4 gives 4 windows, starting at 0 to 3. A run shorter than a
  // line gives none.
  return [...runs.values()].flatMap((run) => run.slice(length - 1).map((_, at) => run.slice(at, at + length)));
}

it.each([
  ['tictactoe', 8],
  ['connect4', 69],
] as const)('finds every line of %s, for both seats, and none that is one short', (kind, count) => {
  const { cols, rows } = gridOf(kind);
  const lines = linesOf(kind);
  expect(lines).toHaveLength(count);
  for (const line of lines) {
    for (const player of [1, 2]) {
      const board = Array.from({ length: cols * rows }, (_, cell) => (line.includes(cell) ? player : 0));
      const found = winningLine(kind, board);
      expect(found).toEqual({ player, cells: expect.arrayContaining(line) });
      expect(winnerOf(kind, board)).toBe(player);
      // Gives one inner cell to the other seat, as 3 - player swaps 1 and 2, so the line is
      // broken.
      board[line[1] ?? 0] = 3 - player;
      expect(winningLine(kind, board)).toBeNull();
    }
  }
});

it('names the line nearest the top and left when there are several, and its cells from end to end', () => {
  expect(winningLine('tictactoe', [1, 1, 1, 1, 0, 0, 1, 0, 0])?.cells).toEqual([0, 1, 2]);
  const pieces = (...cells: number[]) => Array.from({ length: 42 }, (_, cell) => (cells.includes(cell) ? 1 : 0));
  expect(winningLine('connect4', pieces(36, 37, 38, 39, 40))?.cells).toEqual([36, 37, 38, 39]);
  expect(winningLine('connect4', pieces(19, 25, 31, 37))?.cells).toEqual([19, 25, 31, 37]);
});

it('tells a draw from a board that goes on, and lets a piece fall as far as it can', () => {
  expect(winnerOf('tictactoe', [1, 2, 1, 1, 2, 2, 2, 1, 1])).toBe(-1);
  expect(winnerOf('tictactoe', Array<number>(9).fill(0))).toBe(0);
  const board = Array<number>(42).fill(0);
  // Six pieces fill the column from the bottom row up; the seventh finds it full.
  const rows = Array.from({ length: 7 }, () => {
    const row = dropRow(board, 3);
    if (row !== null) board[row * 7 + 3] = 1;
    return row;
  });
  expect(rows).toEqual([5, 4, 3, 2, 1, 0, null]);
});
