/** The widest board, in dp. */
export const BOARD_MAX = 560;

/** The smallest cell that a finger hits well. */
const LEAST = 44;

/** In whole dp. */
export type BoardFit = { cell: number; width: number; height: number };

type Asked = {
  window: { width: number; height: number };
  cols: number;
  rows: number;
  /** The page's margin on each side. */
  gutter: number;
  /** What the rest of the screen needs of its height. */
  reserved: number;
  max?: number;
};

/** As large as the screen allows. A low screen alone makes no cell smaller than a finger: the page scrolls instead. */
export function boardSize({ window, cols, rows, gutter, reserved, max = BOARD_MAX }: Asked): BoardFit {
  if (cols <= 0 || rows <= 0) return { cell: 0, width: 0, height: 0 };
  const byWidth = Math.min(Math.max(0, window.width - 2 * gutter), max) / cols;
  const byHeight = Math.max(0, window.height - reserved) / rows;
  const cell = Math.floor(Math.max(Math.min(byWidth, byHeight), Math.min(byWidth, LEAST)));
  return { cell, width: cell * cols, height: cell * rows };
}
