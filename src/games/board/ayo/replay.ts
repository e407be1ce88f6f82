import type { GameSoundName } from '@/games/sessions/model/gameSound';
import { type AyoStep, ayoSowSteps, ownsPit, STORE } from './ayo';

export const STEP_MS = 380;
const LIFT_MS = 304;

/** Twelve pits and two stores, by their places on the board. */
type Board = readonly number[];

/** What a pit or store has just gained. */
export type Gain = { place: number; seeds: number; isTotal: boolean };

/** What shows for a time, and what happens as it begins. */
export type Moment = {
  ms: number;
  board: Board;
  /** The pit that is being sown from. */
  lit: number | null;
  stone: { from: number; to: number; variant: number } | null;
  /** A seed has just fallen here. */
  pulse: number | null;
  sound: GameSoundName | null;
  gain: Gain | null;
};

type Move = { seat: 1 | 2; pit: number; steps: AyoStep[] };

const STONES = ['stone_1', 'stone_2', 'stone_3'] as const;

/** The move that led from one board to the next; null when it can't be told, as after several moves. */
export function findMove(before: Board, next: Board, lastPit: number | null): Move | null {
  const pits = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11];
  const likely = pits.filter((pit) => pit === lastPit);
  for (const pit of [...likely, ...pits.filter((other) => other !== lastPit)]) {
    if (!before[pit]) continue;
    const seat = ownsPit(1, pit) ? 1 : 2;
    const { board, steps } = ayoSowSteps(before, seat, pit);
    if (board.every((seeds, place) => seeds === (next[place] ?? 0))) return { seat, pit, steps };
  }
  return null;
}

/** The move from one board to the next, stone by stone. The last moment is the next board at rest. */
export function replayOf(before: Board, next: Board, { seat, pit, steps }: Move): Moment[] {
  const still = { stone: null, pulse: null, sound: null, gain: null };
  const moments: Moment[] = [];
  const store = STORE[seat];
  let board: Board = before.map((seeds, place) => (place === pit ? 0 : seeds));
  let hand = pit;
  let lit = pit;
  let taken = 0;
  /** What the stone that flies now does when it lands, which is when the next moment begins. */
  let landing: Partial<Moment> = {};
  const put = (moment: Partial<Moment> & { ms: number }) => {
    moments.push({ ...still, board, lit, ...landing, ...moment });
    landing = {};
  };
  const change = (place: number, seeds: number) => {
    board = board.map((had, at) => (at === place ? seeds : had));
  };
  steps.forEach((step, index) => {
    const variant = (pit + index) % 8;
    if (step.kind === 'lift') {
      change(step.pit, 0);
      hand = lit = step.pit;
      put({ ms: LIFT_MS });
    } else if (step.kind === 'sow') {
      put({ ms: STEP_MS, stone: { from: hand, to: step.pit, variant } });
      change(step.pit, (board[step.pit] ?? 0) + 1);
      hand = step.pit;
      landing = { pulse: step.pit, sound: STONES[index % 3] };
    } else {
      put({ ms: STEP_MS, stone: { from: step.pit, to: store, variant } });
      const seeds = board[step.pit] ?? 0;
      taken += seeds;
      change(step.pit, 0);
      change(store, (before[store] ?? 0) + taken);
      landing = { sound: 'stone_take', gain: { place: step.pit, seeds, isTotal: false } };
      put({ ms: STEP_MS });
    }
  });
  const total = taken > 0 ? { place: store, seeds: taken, isTotal: true } : null;
  moments.push({ ...still, ...landing, ms: 0, board: next, lit: null, gain: total });
  return moments;
}
