const PITS = 12;
const SEEDS = 4;
/** The most seeds that one move can place: sowing can go round for ever. */
const MAX_SOWN = 480;

/** A seed dropped, a pit of four taken into the store, or a pit picked up to sow on. */
export type AyoStep = { pit: number; kind: 'sow' | 'capture' | 'lift' };

const storeAt = (seat: number) => (seat === 1 ? 12 : 13);

/** Twelve pits, the first six those of seat 1, and the two stores. */
export const ayoStart = (): number[] => [...Array<number>(PITS).fill(SEEDS), 0, 0];

export const storeOf = (board: readonly number[], seat: number): number =>
  seat === 1 || seat === 2 ? (board[storeAt(seat)] ?? 0) : 0;

/** The pits that a seat can sow from. */
export function ayoLegal(board: readonly number[], seat: number): number[] {
  const first = seat === 1 ? 0 : 6;
  return [0, 1, 2, 3, 4, 5].map((place) => first + place).filter((pit) => (board[pit] ?? 0) > 0);
}

/** Sows a pit and tells each step, without asking whether the move is legal. */
export function ayoSowSteps(
  before: readonly number[],
  seat: number,
  from: number,
): { board: number[]; steps: AyoStep[] } {
  const board = Array.from({ length: PITS + 2 }, (_, at) => before[at] ?? 0);
  const steps: AyoStep[] = [];
  const seedsIn = (pit: number) => board[pit] ?? 0;
  let pit = from;
  let hand = seedsIn(pit);
  board[pit] = 0;
  for (let sown = 0; hand > 0 && sown < MAX_SOWN; sown++) {
    pit = (pit + 1) % PITS;
    board[pit] = seedsIn(pit) + 1;
    hand--;
    steps.push({ pit, kind: 'sow' });
    if (seedsIn(pit) === SEEDS) {
      board[storeAt(seat)] = storeOf(board, seat) + SEEDS;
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
