import { within } from '@/within';

/** Cells on a side. They count from 0, row by row from the top, as seat 1 sees them; -1 is none. */
export const BK_N = 9;

// The drawn board, in units of its own.
export const BK_CELL = 34;
const BK_GAP = 4;
export const BK_PITCH = BK_CELL + BK_GAP;
export const BK_SIZE = BK_N * BK_CELL + (BK_N - 1) * BK_GAP;
const BK_WALL_LONG = 2 * BK_CELL + BK_GAP;
const BK_WALL_THICK = 6;

/** How many walls each player can start with. */
export const BK_WALLS = [6, 10] as const;

/** The places of walls in a row, and in a column. */
const PLACES = BK_N - 1;

export type BlockadeBoard = {
  wallsEach: number;
  /** By seat: the pawn's cell, the walls left, and the most that one wall added to a rival's way. */
  at: readonly number[];
  left: readonly number[];
  gain: readonly number[];
  /** A wall's code, or a step from 1000 on. */
  last: number;
  /** Who made it; 0 before the first move. */
  lastSeat: number;
  /**
   * 100 for a horizontal wall, 200 for a vertical one, and ten times the row and the column of the cell to the upper left
   * of its middle.
   */
  walls: readonly number[];
  /** The seat that laid each of them. */
  owners: readonly number[];
};

export type WallCheck =
  | { ok: false; why: 'none_left' | 'illegal' | 'sealed' }
  /** By seat, the steps to its goal without and with the wall; -1 without a pawn. */
  | { ok: true; before: number[]; after: number[] };

const SEATS = [1, 2, 3, 4] as const;
const STARTS = [76, 4, 36, 44];
const TURNS = [0, 2, 3, 1];

const rowOf = (cell: number) => Math.floor(cell / BK_N);
const columnOf = (cell: number) => cell % BK_N;

/** What a seat has in a list by seat. */
export const ofSeat = (list: readonly number[], seat: number, missing = 0): number => list[seat - 1] ?? missing;

export function parseBoard(board: readonly number[]): BlockadeBoard {
  const four = (first: number, missing: number) => SEATS.map((seat) => board[first + seat - 1] ?? missing);
  const laid = board.slice(15);
  return {
    wallsEach: board[0] ?? 10,
    at: four(1, -1),
    left: four(5, 0),
    gain: four(9, 0),
    last: board[13] ?? 0,
    lastSeat: board[14] ?? 0,
    walls: laid.map((wall) => wall % 1000),
    owners: laid.map((wall) => Math.floor(wall / 1000)),
  };
}

/** -1 off the board. */
export function neighbour(cell: number, rows: number, columns: number): number {
  const [row, column] = [rowOf(cell) + rows, columnOf(cell) + columns];
  return row < 0 || row >= BK_N || column < 0 || column >= BK_N ? -1 : row * BK_N + column;
}

/** Whether a wall parts two cells that touch. */
export function walled(walls: readonly number[], a: number, b: number): boolean {
  const cell = Math.min(a, b);
  const [row, column] = [rowOf(cell), columnOf(cell)];
  const [kind, along, back] = columnOf(a) === columnOf(b) ? [100, column, 1] : [200, row, 10];
  const code = kind + 10 * row + column;
  return (along < PLACES && walls.includes(code)) || (along > 0 && walls.includes(code - back));
}

export function isGoal(seat: number, cell: number): boolean {
  if (seat === 1) return rowOf(cell) === 0;
  if (seat === 2) return rowOf(cell) === BK_N - 1;
  return columnOf(cell) === (seat === 3 ? BK_N - 1 : 0);
}

/** -1 for what is no seat. */
export const startOf = (seat: number): number => ofSeat(STARTS, seat, -1);

// The order decides which of several shortest ways is found, and in which order steps are offered.
type Direction = readonly [rows: number, columns: number];
const UP: Direction = [-1, 0];
const DOWN: Direction = [1, 0];
const LEFT: Direction = [0, -1];
const RIGHT: Direction = [0, 1];
const DIRECTIONS = [UP, DOWN, LEFT, RIGHT];

/** A shortest way to the seat's goal, without the cell where it starts; null when there is none. Pawns don't matter. */
export function pathOf(walls: readonly number[], start: number, seat: number): number[] | null {
  if (start < 0 || start >= BK_N * BK_N) return null;
  const cameFrom = new Map([[start, -1]]);
  for (const cell of cameFrom.keys()) {
    if (isGoal(seat, cell)) {
      const way: number[] = [];
      for (let at = cell; at !== start; at = cameFrom.get(at) ?? start) way.unshift(at);
      return way;
    }
    for (const [rows, columns] of DIRECTIONS) {
      const next = neighbour(cell, rows, columns);
      if (next >= 0 && !cameFrom.has(next) && !walled(walls, cell, next)) cameFrom.set(next, cell);
    }
  }
  return null;
}

/** In steps; -1 when there is no way. */
export const distance = (walls: readonly number[], start: number, seat: number): number =>
  pathOf(walls, start, seat)?.length ?? -1;

/** Where a pawn can step to: beside it, over a pawn in its way, or past that one when what lies behind is closed. */
export function targets({ at, walls }: Pick<BlockadeBoard, 'at' | 'walls'>, seat: number): number[] {
  const own = ofSeat(at, seat, -1);
  if (own < 0) return [];
  const others = at.filter((cell, place) => place !== seat - 1 && cell >= 0);
  const found = new Set<number>();
  const reach = (from: number, rows: number, columns: number) => {
    const to = neighbour(from, rows, columns);
    return to >= 0 && !walled(walls, from, to) ? to : -1;
  };
  for (const direction of DIRECTIONS) {
    const next = reach(own, ...direction);
    if (next < 0) continue;
    if (!others.includes(next)) {
      found.add(next);
      continue;
    }
    const beyond = reach(next, ...direction);
    const isFree = beyond >= 0 && !others.includes(beyond);
    const across = direction[0] === 0 ? [UP, DOWN] : [LEFT, RIGHT];
    const landings = isFree ? [beyond] : across.map((side) => reach(next, ...side));
    for (const cell of landings) if (cell >= 0 && !others.includes(cell)) found.add(cell);
  }
  return [...found];
}

const wallParts = (code: number): [kind: number, row: number, column: number] => [
  Math.floor(code / 100),
  Math.floor(code / 10) % 10,
  code % 10,
];

export function wallFits(walls: readonly number[], code: number): boolean {
  const [kind, row, column] = wallParts(code);
  if ((kind !== 1 && kind !== 2) || row >= PLACES || column >= PLACES) return false;
  const [along, step] = kind === 1 ? [column, 1] : [row, 10];
  const inTheWay = [code, rotateWall(code)];
  if (along > 0) inTheWay.push(code - step);
  if (along < PLACES - 1) inTheWay.push(code + step);
  return !inTheWay.some((wall) => walls.includes(wall));
}

/** Whether a seat can lay a wall. Every pawn keeps a way to its goal. */
export function checkWall(board: BlockadeBoard, seat: number, code: number): WallCheck {
  const { at, left, walls } = board;
  if (ofSeat(left, seat) < 1) return { ok: false, why: 'none_left' };
  if (!wallFits(walls, code)) return { ok: false, why: 'illegal' };
  const lengths = (laid: readonly number[]) => SEATS.map((each) => distance(laid, ofSeat(at, each, -1), each));
  const after = lengths([...walls, code]);
  if (SEATS.some((each) => ofSeat(at, each, -1) >= 0 && ofSeat(after, each) < 0)) return { ok: false, why: 'sealed' };
  return { ok: true, before: lengths(walls), after };
}

/** Quarter turns, clockwise, that bring the seat's goal to the top. */
export const turnsOf = (seat: number): number => ofSeat(TURNS, seat);

const backTurnsOf = (seat: number) => (4 - turnsOf(seat)) % 4;

function turned(place: number, turns: number, quarter: (place: number) => number): number {
  let now = place;
  for (let turn = 0; turn < turns; turn++) now = quarter(now);
  return now;
}

const turnCell = (cell: number) => (cell < 0 ? cell : columnOf(cell) * BK_N + BK_N - 1 - rowOf(cell));

function turnWall(code: number): number {
  const [kind, row, column] = wallParts(code);
  return (3 - kind) * 100 + column * 10 + PLACES - 1 - row;
}

// Between the board as it is kept and as a seat sees it.
export const cellToView = (cell: number, seat: number): number => turned(cell, turnsOf(seat), turnCell);
export const cellFromView = (cell: number, seat: number): number => turned(cell, backTurnsOf(seat), turnCell);
export const wallToView = (code: number, seat: number): number => turned(code, turnsOf(seat), turnWall);
export const wallFromView = (code: number, seat: number): number => turned(code, backTurnsOf(seat), turnWall);

/** The wall across this one. */
export const rotateWall = (code: number): number => (code < 200 ? code + 100 : code - 100);

export type Box = { left: number; top: number; width: number; height: number };

/** Where a wall lies, in units of the drawn board. */
export function wallRect(code: number): Box {
  const [kind, row, column] = wallParts(code);
  const beside = (place: number) => (place + 1) * BK_PITCH - (BK_GAP + BK_WALL_THICK) / 2;
  return kind === 1
    ? { left: column * BK_PITCH, top: beside(row), width: BK_WALL_LONG, height: BK_WALL_THICK }
    : { left: beside(column), top: row * BK_PITCH, width: BK_WALL_THICK, height: BK_WALL_LONG };
}

/** The wall of a kind (1 horizontal, 2 vertical) whose middle lies nearest to a point in units of the drawn board. */
export function wallAt(x: number, y: number, kind: number): number {
  const place = (along: number) => within(Math.round((along + BK_GAP / 2) / BK_PITCH), 1, PLACES) - 1;
  return kind * 100 + place(y) * 10 + place(x);
}
