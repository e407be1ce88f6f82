import type { CircleGame } from '@/backend/models/game';
import { TT_PAIRS, type TtPair } from './ttPairs';

/** The pairs in a game. */
export const TT_ROUNDS = 15;
/** How long one can pick, and how long the picks show. */
export const TT_PICK_MS = 5_000;
export const TT_REVEAL_MS = 2_000;
/** The pairs of a topic. */
export const TT_TOPIC_SIZE = 30;

/** By number, counted from 1. */
export const TT_TOPICS = [
  { id: 'food', title: 'Food' },
  { id: 'dates', title: 'Date nights' },
  { id: 'travel', title: 'Travel' },
  { id: 'habits', title: 'Habits' },
  { id: 'mixed', title: 'Mixed' },
] as const;

export type TtSide = 0 | 1;
export type TtPickRow = { round: number; userId: string; side: TtSide };

type Board = CircleGame['board'];
type Picks = readonly TtPickRow[];

/** The board holds the topic's number, whether the picks show, and the pairs. */
export const revealed = (board: Board): boolean => board[1] === 1;

/** The pair of a code: its topic's number times 100, and its place in there, from 1. */
export function pairOf(code: number): TtPair | null {
  const topic = TT_TOPICS[Math.floor(code / 100) - 1];
  return (topic && topic.id !== 'mixed' && TT_PAIRS[topic.id][(code % 100) - 1]) || null;
}

export const pairAt = (board: Board, round: number): TtPair | null => pairOf(board[2 + round] ?? 0);

/** The side that most took, if at least two did; null when the room is split. */
export function matchOf(picks: Picks, round: number): TtSide | null {
  const of = (side: TtSide) => picks.filter((pick) => pick.round === round && pick.side === side).length;
  const [one, other] = [of(0), of(1)];
  if (Math.max(one, other) < 2 || one === other) return null;
  return one > other ? 0 : 1;
}

/** How many matches in a row there are up to a round. */
export function streakAt(picks: Picks, round: number): number {
  let first = round;
  while (first >= 0 && matchOf(picks, first) !== null) first--;
  return Math.max(0, round - first);
}

/** How often the room agreed, and where it didn't. */
export function resultsOf(board: Board, picks: Picks, me: string | null) {
  const rounds = [...new Set(picks.map(({ round }) => round))].sort((a, b) => a - b);
  const split = rounds.filter((round) => matchOf(picks, round) === null);
  const matched = rounds.length - split.length;
  return {
    rounds: rounds.length,
    matched,
    /** In percent. */
    sync: rounds.length ? Math.round((matched * 100) / rounds.length) : 0,
    splits: split.flatMap((round) => {
      const pair = pairAt(board, round);
      const mine = me === null ? undefined : picks.find((pick) => pick.round === round && pick.userId === me);
      return pair ? [{ round, pair, mine: mine?.side ?? null }] : [];
    }),
  };
}

type Names = {
  /** How many play. */
  players: number;
  me: string | null;
  nameOf: (userId: string) => string;
};

/** What is said about a pair once its picks show. */
export function revealWords(
  picks: Picks,
  round: number,
  pair: TtPair,
  { players, me, nameOf }: Names,
): { isMatch: boolean; head: string; line: string | null } {
  const here = picks.filter((pick) => pick.round === round);
  const match = matchOf(picks, round);
  if (match !== null) {
    const isAll = here.length === players && here.every(({ side }) => side === match);
    const who = !isAll ? 'Most' : players === 2 ? 'Both' : 'Everyone';
    const streak = streakAt(picks, round);
    return { isMatch: true, head: `${who}: ${pair[match]}`, line: streak > 1 ? `${streak} matches in a row` : null };
  }
  const [only] = here;
  if (!only) return { isMatch: false, head: 'Nobody picked', line: null };
  if (here.length === 1) {
    return { isMatch: false, head: `Only ${only.userId === me ? 'you' : nameOf(only.userId)} picked`, line: null };
  }
  const sides = here.map(({ userId, side }) => `${userId === me ? 'You' : nameOf(userId)}: ${pair[side]}`);
  return { isMatch: false, head: 'A split', line: sides.join(' · ') };
}
