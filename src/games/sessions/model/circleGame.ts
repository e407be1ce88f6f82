import type { CircleGame, GameStatus } from '@/backend/models/game';
import { idOf, listOf, numberOf, oneOf, type Raw, textOf } from '@/backend/models/fields';
import { microsOf } from '@/backend/models/time';
import { secondsIn } from '@/clock';
import { isTwoPlayer, KINDS, minPlayers, rotates } from './gameKinds';

const STATUSES: readonly GameStatus[] = ['open', 'active', 'won', 'draw', 'abandoned'];

/** Milliseconds with the backend's microseconds behind the point: two changes can fall into one millisecond. */
export function timeIn(value: unknown): number | null {
  const micros = microsOf(textOf(value, 40));
  return Number.isNaN(micros) ? null : micros / 1000;
}

export const wholeNumbers = (value: unknown): number[] => listOf(value).map((each) => numberOf(each) ?? 0);

/** A game of a circle; null for one that this version of the app doesn't know. */
export function toCircleGame(row: Raw<'circle_games'>): CircleGame | null {
  const [id, circleId] = [idOf(row.id), idOf(row.constellation_id)];
  const [kind, status] = [oneOf(KINDS, row.kind), oneOf(STATUSES, row.status)];
  if (!id || !circleId || !kind || !status) return null;
  return {
    id,
    circleId,
    kind,
    pack: textOf(row.pack),
    seats: numberOf(row.seats) ?? 0,
    players: listOf(row.players).map(idOf),
    status,
    board: wholeNumbers(row.board),
    turn: idOf(row.turn),
    round: numberOf(row.round) ?? 0,
    roundAt: timeIn(row.round_at),
    scores: wholeNumbers(row.scores),
    progress: wholeNumbers(row.progress),
    winners: listOf(row.winners).flatMap((winner) => idOf(winner) ?? []),
    moves: numberOf(row.moves) ?? 0,
    endedBy: idOf(row.ended_by),
    timed: row.timed === true,
    deadline: timeIn(row.deadline),
    forfeit: textOf(row.forfeit),
    startsAt: timeIn(row.starts_at),
    createdAt: timeIn(row.created_at) ?? 0,
    updatedAt: timeIn(row.updated_at) ?? 0,
  };
}

type User = string | null;

export const seated = ({ players }: Pick<CircleGame, 'players'>): string[] =>
  players.filter((player) => player !== null);

/** The user's place among the players, from 0; -1 for whoever holds no seat. */
export const seatOf = ({ players }: Pick<CircleGame, 'players'>, user: User): number =>
  user === null ? -1 : players.indexOf(user);

export const isSeated = (game: Pick<CircleGame, 'players'>, user: User): boolean => seatOf(game, user) >= 0;

export const isLive = ({ status }: Pick<CircleGame, 'status'>): boolean => status === 'open' || status === 'active';

export const canJoin = (game: CircleGame, user: User): boolean =>
  user !== null && game.status === 'open' && !isSeated(game, user) && game.players.length < game.seats;

/** Whether the user may start the game that they opened. Two begin by themselves. */
export const canBegin = (game: CircleGame, user: User): boolean =>
  game.status === 'open' && seatOf(game, user) === 0 && !isForTwo(game) && game.players.length >= minPlayers(game.kind);

export const isForTwo = ({ kind, seats }: Pick<CircleGame, 'kind' | 'seats'>): boolean =>
  isTwoPlayer(kind) || seats === 2;

export const canLeave = (game: CircleGame, user: User): boolean => isLive(game) && isSeated(game, user);

export const canEndForAll = (game: CircleGame, user: User): boolean =>
  rotates(game.kind) && game.status === 'active' && isSeated(game, user);

export const canRematch = (game: CircleGame, user: User): boolean => !isLive(game) && isSeated(game, user);

export const leavingLoses = ({ timed, status }: CircleGame): boolean => timed && status === 'active';

/** Somebody has played it, or could have; the other ones ended while people were still gathering. */
export const hasBegun = ({ status, progress }: CircleGame): boolean =>
  status !== 'open' && (status !== 'abandoned' || progress.length > 0);

/** A countdown ran out with nobody else there. */
export const neverBegan = (game: CircleGame): boolean =>
  game.status === 'abandoned' && game.startsAt !== null && seated(game).length < 2;

/** How far the user has come; nothing without a seat. */
const progressOf = (game: CircleGame, user: User): number => game.progress[seatOf(game, user)] ?? 0;

export const scoreOf = (game: CircleGame, user: User): number => game.scores[seatOf(game, user)] ?? 0;

export const hasAnswered = (game: CircleGame, user: User): boolean => progressOf(game, user) > game.round;

export const hasRolled = (game: CircleGame, user: User): boolean => progressOf(game, user) >= 1;

/** How many of the players have answered or rolled. */
export function doneCount(game: CircleGame): { done: number; of: number } {
  const players = seated(game);
  const isDone = game.kind === 'trivia' ? hasAnswered : hasRolled;
  return { done: players.filter((player) => isDone(game, player)).length, of: players.length };
}

/** The two dice of a seat, counted from 0. */
export function facesOf({ board }: Pick<CircleGame, 'board'>, seat: number): [number, number] | null {
  const [first, second] = [board[2 * seat], board[2 * seat + 1]];
  return first && second ? [first, second] : null;
}

/** Who alone has the highest score. */
export function topScorer(players: CircleGame['players'], scores: readonly number[]): string | null {
  const scored = players.flatMap((user, seat) => (user ? [{ user, score: scores[seat] ?? 0 }] : []));
  const best = Math.max(...scored.map(({ score }) => score));
  const top = scored.filter(({ score }) => score === best);
  return top.length === 1 ? (top[0]?.user ?? null) : null;
}

/** What the clock of a move shows; `now` is the server's time. */
export function secondsLeft({ timed, status, deadline }: CircleGame, now: number): number | null {
  if (!timed || status !== 'active' || deadline === null) return null;
  return secondsIn(deadline - now);
}

export const clockDue = (game: CircleGame, now: number): boolean => secondsLeft(game, now) === 0;
