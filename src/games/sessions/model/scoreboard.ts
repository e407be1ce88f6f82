import type { GameKind } from '@/backend/models/game';
import { refusal } from '@/couples/data/refusal';
import { monthName } from '@/dayKey';
import { joinNames } from '@/joinNames';
import { byId, leaderNames, ranked } from './standings';

type Tally = { userId: string; wins: number; draws: number; losses: number };

/** How one person has done at one kind since the scores were last reset. */
export type ScoreboardRow = Tally & { kind: GameKind };
export type ScoreTableEntry = Tally & { played: number; rank: number };

/** When a room began to count, and whether somebody wants it to begin anew. Times are in milliseconds. */
export type ScoreResetState = {
  scoresSince: number | null;
  requestId: string | null;
  askedBy: string | null;
  expiresAt: number | null;
  agreed: readonly string[];
  waiting: readonly string[];
  /** Others who are still to agree, and aren't named. */
  waitingHidden: number;
  mineToAgree: boolean;
};

export const NO_RESET: ScoreResetState = {
  scoresSince: null,
  requestId: null,
  askedBy: null,
  expiresAt: null,
  agreed: [],
  waiting: [],
  waitingHidden: 0,
  mineToAgree: false,
};

/** One line for each person who has played, the best first. */
export function scoreTable(rows: readonly ScoreboardRow[], kind: GameKind | 'all'): ScoreTableEntry[] {
  const sums = new Map<string, Tally>();
  for (const row of rows) {
    if (kind !== 'all' && row.kind !== kind) continue;
    const { wins, draws, losses } = sums.get(row.userId) ?? { wins: 0, draws: 0, losses: 0 };
    sums.set(row.userId, {
      userId: row.userId,
      wins: wins + row.wins,
      draws: draws + row.draws,
      losses: losses + row.losses,
    });
  }
  const lines = Array.from(sums.values(), (sum) => ({ ...sum, played: sum.wins + sum.draws + sum.losses }))
    .filter(({ played }) => played > 0)
    .sort((a, b) => b.wins - a.wins || a.losses - b.losses || b.draws - a.draws || byId(a, b));
  return ranked(lines, (a, b) => a.wins === b.wins && a.losses === b.losses && a.draws === b.draws);
}

type NameOf = (userId: string) => string;

/** Who is ahead. */
export function leaderOf(...lead: Parameters<typeof leaderNames>): string | null {
  const names = leaderNames(...lead);
  if (names.length === 0) return null;
  if (names.length > 1) return `${joinNames(names)} are level.`;
  return names[0] === 'You' ? "You're ahead." : `${names[0]} is ahead.`;
}

export function askedLine({ requestId, askedBy }: ScoreResetState, me: string | null, nameOf: NameOf): string | null {
  if (!requestId || !askedBy) return null;
  return askedBy === me ? 'You asked to reset the scores.' : `${nameOf(askedBy)} wants to reset the scores.`;
}

/** Who is still to agree to a reset. */
export function resetLine(state: ScoreResetState, me: string | null, nameOf: NameOf): string | null {
  const { requestId, waiting, waitingHidden } = state;
  if (!requestId) return null;
  const people = waiting.filter((id) => id !== me).map(nameOf);
  if (people.length < waiting.length) people.unshift('you');
  if (waitingHidden > 0) people.push(waitingHidden === 1 ? 'one more person' : `${waitingHidden} more people`);
  return people.length === 0 ? 'Everyone has agreed.' : `Waiting for ${joinNames(people)} to agree.`;
}

export function sinceLine({ scoresSince }: ScoreResetState): string | null {
  if (scoresSince === null) return null;
  const day = new Date(scoresSince);
  return `Counting games since ${day.getDate()} ${monthName(day.getMonth() + 1)}.`;
}

/** What can be done about a reset. Anybody may call one off. */
export function resetButtons({ requestId, mineToAgree }: ScoreResetState, canAsk: boolean) {
  const isOpen = requestId !== null;
  return { ask: !isOpen && canAsk, agree: isOpen && mineToAgree, cancel: isOpen };
}

const REFUSALS = new Map(
  Object.entries({
    need_two: 'A reset needs at least two people on the scoreboard.',
    reset_pending: 'A reset is already waiting for answers.',
    not_a_member: "You're not in this room any more.",
    not_a_game_room: 'There are no games here to reset.',
    blocked: 'Games are not open between the two of you just now.',
    not_asked: "This reset isn't yours to agree to: you're not on this scoreboard.",
    no_such_request: 'That reset request is no longer here.',
  }),
);

/** The sentence for a refusal about scores; null for any other failure. */
export const resetRefusal = (error: unknown): string | null => REFUSALS.get(refusal(error) ?? '') ?? null;

const ANSWERS = new Map(
  Object.entries({
    done: 'Everyone agreed. The scores start again from now.',
    expired: 'That request ran out after 48 hours. Nothing was reset.',
    cancelled: 'That request was called off. Nothing was reset.',
  }),
);

/** What agreeing has done; null while others are still to agree. */
export const agreeLine = (result: string): string | null => ANSWERS.get(result) ?? null;
