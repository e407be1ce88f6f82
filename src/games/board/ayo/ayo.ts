const AYO_PITS = 12;
const AYO_START = 4;
/** Seeds in a store that win at once: more than half of all. */
const AYO_WIN = 25;
const AYO_MAX_MOVES = 300;
/** The most seeds that one move can place: sowing can go round for ever. What is in hand then is lost. */
const AYO_MAX_SOWN = 480;

/** Where each seat's store stands on the board, behind the twelve pits. */
export const STORE: Readonly<Record<1 | 2, number>> = { 1: 12, 2: 13 };

/** A seed dropped, a pit of four taken into the store, or a pit picked up to sow on. */
export type AyoStep = { pit: number; kind: 'sow' | 'capture' | 'lift' };

/** The seat that won, -1 for a draw, 0 while the game goes on. */
type AyoResult = -1 | 0 | 1 | 2;

const storeAt = (seat: number) => STORE[seat === 1 ? 1 : 2];

/** Twelve pits, the first six those of seat 1, and the two stores. */
export const ayoStart = (): number[] => [...Array<number>(AYO_PITS).fill(AYO_START), 0, 0];

/** Without what the server keeps behind the stores. */
const pitsAndStores = (board: readonly (number | null)[]): number[] =>
  Array.from({ length: AYO_PITS + 2 }, (_, at) => board[at] ?? 0);

const sum = (seeds: readonly number[]) => seeds.reduce((all, some) => all + some, 0);

export const storeOf = (board: readonly number[], seat: number): number =>
  seat === 1 || seat === 2 ? (board[STORE[seat]] ?? 0) : 0;

/** The pit that was sown last; null before the first move. */
export const lastPit = (board: readonly number[]): number | null =>
  (board[14] ?? 0) > 0 ? (board[14] ?? 0) - 1 : null;

export const rowStart = (seat: number): number => (seat === 1 ? 0 : 6);

export const ownsPit = (seat: number, pit: number): boolean => pit >= rowStart(seat) && pit < rowStart(seat) + 6;

/** The pits that a seat can sow from. */
export const ayoLegal = (board: readonly number[], seat: number): number[] =>
  [0, 1, 2, 3, 4, 5].map((place) => rowStart(seat) + place).filter((pit) => (board[pit] ?? 0) > 0);

/** Sows a pit and tells each step, without asking whether the move is legal. */
export function ayoSowSteps(
  before: readonly (number | null)[],
  seat: number,
  from: number,
): { board: number[]; steps: AyoStep[] } {
  const board = pitsAndStores(before);
  const steps: AyoStep[] = [];
  const seedsIn = (pit: number) => board[pit] ?? 0;
  let pit = from;
  let hand = seedsIn(pit);
  board[pit] = 0;
  for (let sown = 0; hand > 0 && sown < AYO_MAX_SOWN; sown++) {
    pit = (pit + 1) % AYO_PITS;
    board[pit] = seedsIn(pit) + 1;
    hand--;
    steps.push({ pit, kind: 'sow' });
    if (seedsIn(pit) === AYO_START) {
      board[storeAt(seat)] = seedsIn(storeAt(seat)) + AYO_START;
      board[pit] = 0;
      steps.push({ pit, kind: 'capture' });
    } else if (hand === 0 && seedsIn(pit) > 1) {
      hand = seedsIn(pit);
      board[pit] = 0;
      steps.push({ pit, kind: 'lift' });
    }
  }
  return { board, steps };
}

/** Gives each seat what is left in its row. */
export function ayoSweep(board: readonly number[]): number[] {
  const [one, two] = [1, 2].map((seat) => storeOf(board, seat) + sum(board.slice(rowStart(seat), rowStart(seat) + 6)));
  return [...Array<number>(AYO_PITS).fill(0), one ?? 0, two ?? 0];
}

export class AyoIllegal extends Error {
  constructor() {
    super('illegal_move');
  }
}

/** A whole move, as the server plays it. `moves` counts this one, too. */
export function ayoPlay(
  before: readonly number[],
  seat: number,
  pit: number,
  moves: number,
): { board: number[]; result: AyoResult } {
  if (!ayoLegal(before, seat).includes(pit)) throw new AyoIllegal();
  const { board } = ayoSowSteps(before, seat, pit);
  const [one, two] = [storeOf(board, 1), storeOf(board, 2)];
  if (one >= AYO_WIN) return { board, result: 1 };
  if (two >= AYO_WIN) return { board, result: 2 };
  if (one === AYO_WIN - 1 && two === AYO_WIN - 1) return { board, result: -1 };
  const hasSeeds = sum(board.slice(0, AYO_PITS)) >= AYO_START;
  if (hasSeeds && ayoLegal(board, seat === 1 ? 2 : 1).length > 0 && moves < AYO_MAX_MOVES) return { board, result: 0 };
  const swept = ayoSweep(board);
  const ahead = storeOf(swept, 1) - storeOf(swept, 2);
  return { board: swept, result: ahead === 0 ? -1 : ahead > 0 ? 1 : 2 };
}
