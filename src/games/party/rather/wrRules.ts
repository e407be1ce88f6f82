import type { CircleGame } from '@/backend/models/game';
import { type RatherQuestion, WR_QUESTIONS } from './wrQuestions';

export const WR_ROUNDS = 12;
/** How many questions there are to deal. */
export const WR_SIZE = 60;
/** How long one can pick, and how long the split shows. */
export const WR_PICK_MS = 20_000;
export const WR_SPLIT_MS = 12_000;
/** How long of that the smaller side is asked to speak. */
export const WR_DEFENCE_MS = 10_000;

export type WrSide = 0 | 1;
export type RatherPick = { round: number; userId: string; side: WrSide; switched: boolean };

type Board = CircleGame['board'];
type Picks = readonly RatherPick[];

/** The board holds whether the split shows, and the questions by number, from 1. */
export const revealed = (board: Board): boolean => board[0] === 1;

/** Counted from 1. */
export const questionOf = (n: number): RatherQuestion | null => WR_QUESTIONS[n - 1] ?? null;

export const questionAt = (board: Board, round: number): RatherQuestion | null => questionOf(board[1 + round] ?? 0);

/** Who took which side, in the order of their picks. */
export function splitOf(picks: Picks, round: number) {
  const on = (side: WrSide) =>
    picks.filter((pick) => pick.round === round && pick.side === side).map(({ userId }) => userId);
  const sides = [on(0), on(1)] as const;
  const [a, b] = [sides[0].length, sides[1].length];
  const minority: WrSide | null = a === 0 || b === 0 || a === b ? null : a < b ? 0 : 1;
  return { sides, pctA: a + b ? Math.round((100 * a) / (a + b)) : 0, minority };
}

type Most = { userId: string; times: number };
type Alike = { a: string; b: string; same: number; of: number };

/** The first who reaches the highest count, if that is at least `least`. */
function most(people: readonly string[], least: number, count: (userId: string) => number): Most | null {
  let best: Most | null = null;
  for (const userId of people) {
    const times = count(userId);
    if (times >= (best ? best.times + 1 : least)) best = { userId, times };
  }
  return best;
}

/** Who thinks alike, who was most often on the smaller side, and who switched most. */
export function resultsOf(players: CircleGame['players'], picks: Picks) {
  const people = players.filter((player) => player !== null);
  const rounds = [...new Set(picks.map(({ round }) => round))];
  const sideOf = new Map(picks.map(({ round, userId, side }) => [`${round} ${userId}`, side]));
  const minorities = rounds.map((round) => {
    const { sides, minority } = splitOf(picks, round);
    return minority === null ? [] : sides[minority];
  });

  let alike: Alike | null = null;
  for (const [at, a] of people.entries()) {
    for (const b of people.slice(at + 1)) {
      const both = rounds.filter((round) => sideOf.has(`${round} ${a}`) && sideOf.has(`${round} ${b}`));
      const of = both.length;
      const same = both.filter((round) => sideOf.get(`${round} ${a}`) === sideOf.get(`${round} ${b}`)).length;
      if (of === 0) continue;
      const ahead: number = alike ? same * alike.of - alike.same * of : 1; // of two shares the greater, without rounding
      if (!alike || ahead > 0 || (ahead === 0 && of > alike.of)) alike = { a, b, same, of };
    }
  }
  return {
    rounds: rounds.length,
    alike,
    contrarian:
      people.length > 2
        ? most(people, 2, (userId) => minorities.filter((minority) => minority.includes(userId)).length)
        : null,
    flipper: most(people, 1, (userId) => picks.filter((pick) => pick.userId === userId && pick.switched).length),
  };
}
