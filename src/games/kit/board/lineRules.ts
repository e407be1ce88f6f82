import type { CoupleGame } from '@/backend/models/game';

/** The kinds that are won by a line. */
export type LineKind = CoupleGame['kind'];

/** Row by row from the top: 0 for an empty cell, else the seat. */
export type Board = readonly number[];

// Of connect four.
export const COLS = 7;
export const ROWS = 6;

export const gridOf = (kind: LineKind) => (kind === 'tictactoe' ? { cols: 3, rows: 3 } : { cols: COLS, rows: ROWS });

/** The cells of a line, from one end to the other. */
export type WinningLine = { player: number; cells: number[] };

export function winningLine(kind: LineKind, board: Board): WinningLine | null {
  return kind === 'tictactoe' ? threeInLine(board) : fourInLine(board);
}

/** The seat that has won, 0 while there is an empty cell, -1 for a draw. */
export function winnerOf(kind: LineKind, board: Board): number {
  const line = winningLine(kind, board);
  return line ? line.player : board.includes(0) ? 0 : -1;
}

/** Where a piece comes to rest in a column of connect four; null when that is full. */
export function dropRow(board: Board, column: number): number | null {
  for (let row = ROWS - 1; row >= 0; row--) if (!board[row * COLS + column]) return row;
  return null;
}

const THREES = ['012', '345', '678', '036', '147', '258', '048', '246'].map((cells) => Array.from(cells, Number));

function threeInLine(board: Board): WinningLine | null {
  for (const cells of THREES) {
    const [player, ...others] = cells.map((cell) => board[cell] ?? 0);
    if (player && others.every((other) => other === player)) return { player, cells };
  }
  return null;
}

/** Right, down, and both ways aslant. */
const WAYS = [
  [0, 1],
  [1, 0],
  [1, 1],
  [1, -1],
] as const;

function fourInLine(board: Board): WinningLine | null {
  for (let row = 0; row < ROWS; row++) {
    for (let col = 0; col < COLS; col++) {
      const player = board[row * COLS + col];
      if (!player) continue;
      for (const [down, right] of WAYS) {
        const cells = [0, 1, 2, 3]
          .map((step) => ({ r: row + step * down, c: col + step * right }))
          .filter(({ r, c }) => r < ROWS && c >= 0 && c < COLS && board[r * COLS + c] === player)
          .map(({ r, c }) => r * COLS + c);
        if (cells.length === 4) return { player, cells };
      }
    }
  }
  return null;
}
