import { fieldsOf, looseNumber, oneOf, textOf } from '@/backend/models/fields';
import type { CircleGame } from '@/backend/models/game';
import { timeOf } from '@/backend/models/time';
import { lengthClock } from '@/clock';
import { counted } from '@/counted';

// The play area's radius, in metres.
export const HC_MIN_RADIUS = 100;
export const HC_MAX_RADIUS = 1000;
export const HC_DEFAULT_RADIUS = 500;

/** How near the closest seeker is when the hider's screen burns, in metres. */
export const HC_BURNING_M = 15;
/** At most this often does a phone send its place. */
export const HC_FIX_EVERY_MS = 5_000;
/** From this age on a distance is shown with it. */
const HC_STALE_MS = 30_000;

/** By their codes in `progress`. */
const SEAT_STATES = ['seeking', 'claimed', 'found', 'gaveUp', 'hider', 'outOfTime'] as const;
export type HcSeatState = (typeof SEAT_STATES)[number];

export const seatState = (code: number | null | undefined): HcSeatState => SEAT_STATES[code ?? 0] ?? 'seeking';

export function radiusOf({ board }: Pick<CircleGame, 'board'>): number {
  const [radius = 0] = board;
  return radius >= HC_MIN_RADIUS && radius <= HC_MAX_RADIUS ? radius : HC_DEFAULT_RADIUS;
}

/** Whether the one who opened the game will hide. */
export const starterHides = ({ status, board }: Pick<CircleGame, 'status' | 'board'>): boolean =>
  status === 'open' && (board[1] ?? 1) === 1;

export const snapRadius = (metres: number): number =>
  Math.min(HC_MAX_RADIUS, Math.max(HC_MIN_RADIUS, Math.round(metres / 50) * 50));

/** Where a radius stands on the slider, from 0 to 1. */
export const radiusFraction = (radius: number): number => (radius - HC_MIN_RADIUS) / (HC_MAX_RADIUS - HC_MIN_RADIUS);

/** The radius for a place on the slider. */
export const radiusAt = (fraction: number): number =>
  snapRadius(HC_MIN_RADIUS + fraction * (HC_MAX_RADIUS - HC_MIN_RADIUS));

export const areaLine = (radius: number): string =>
  radius >= 1000 ? `Within ${radius / 1000} km` : `Within ${radius} m`;

export const insideLine = (n: number): string => `${counted(n, 'friend is', 'friends are')} inside this area now`;

/** The place of a seat in the lists of a game, from 0; -1 for nobody's. */
const seatOf = ({ players }: Pick<CircleGame, 'players'>, userId: string | null): number =>
  userId === null ? -1 : players.indexOf(userId);

/** Who hides, once the game has begun. */
export const hiderOf = ({ status, board, players }: CircleGame): string | null =>
  status === 'open' ? null : (players[(board[1] ?? 0) - 1] ?? null);

export function pingsLeft(game: Pick<CircleGame, 'board' | 'players'>, userId: string | null): number {
  const seat = seatOf(game, userId);
  return seat < 0 ? 0 : (game.board[2 + seat] ?? 0);
}

/** What a player's seat does; somebody without one seeks. */
export const stateIn = (game: CircleGame, userId: string | null): HcSeatState =>
  seatState(game.progress[seatOf(game, userId)]);

/** The seats, from 1, that say they have found the hider. */
export const claimsOf = ({ players, progress }: Pick<CircleGame, 'players' | 'progress'>): number[] =>
  players.flatMap((userId, seat) => (userId && seatState(progress[seat]) === 'claimed' ? [seat + 1] : []));

/** As in 1:05. */
export const clock = (seconds: number): string => lengthClock(Math.max(0, Math.floor(seconds)));

const SIGNAL_WORDS = { burning: 'Burning', warmer: 'Warmer', colder: 'Colder', same: 'No change' } as const;
export type HcSignal = keyof typeof SIGNAL_WORDS;
const SIGNALS = Object.keys(SIGNAL_WORDS) as HcSignal[];

export const signalWord = (signal: HcSignal | null): string | null => signal && SIGNAL_WORDS[signal];

/** What the server tells a player. Distances are in metres, times in ms. */
export type HcState = {
  status: string;
  /** How far the player is from the hider, and from when that is. */
  metres: number | null;
  fixedAt: number | null;
  signal: HcSignal | null;
  /** How the distance changed over the last 30 s; less than 0 is closer. */
  trend: number | null;
  /** From 0, freezing, to 1, burning. */
  heat: number | null;
  closest: { userId: string; metres: number } | null;
  /** The hider's phone has sent a place. */
  hiderFixed: boolean;
  /** When the player's own place last arrived. */
  myFixAt: number | null;
  /** What the hider has received. */
  pings: { count: number; lastAt: number | null; lastFrom: string | null } | null;
};

export function stateOf(answer: unknown): HcState {
  const state = fieldsOf(answer);
  const closest = fieldsOf(state.closest);
  const closestId = textOf(closest.user_id);
  const closestMetres = looseNumber(closest.metres);
  const pings = fieldsOf(state.pings);
  return {
    status: textOf(state.status) ?? 'active',
    metres: looseNumber(state.metres),
    fixedAt: momentOf(state.fixed_at),
    signal: oneOf(SIGNALS, state.signal),
    trend: looseNumber(state.trend),
    heat: looseNumber(state.heat),
    closest: closestId !== null && closestMetres !== null ? { userId: closestId, metres: closestMetres } : null,
    hiderFixed: state.hider_fixed === true,
    myFixAt: momentOf(state.my_fix_at),
    pings:
      state.pings !== null && typeof state.pings === 'object'
        ? { count: looseNumber(pings.count) ?? 0, lastAt: momentOf(pings.last_at), lastFrom: textOf(pings.last_from) }
        : null,
  };
}

function momentOf(value: unknown): number | null {
  const at = timeOf(textOf(value, 40));
  return Number.isNaN(at) ? null : at;
}

/** How the distance has changed, as in −12 m. */
export function trendLine(trend: number | null): string | null {
  if (trend === null) return null;
  const sign = trend < 0 ? '\u2212' : trend > 0 ? '+' : '';
  return `${sign}${Math.abs(trend)} m`;
}

/** How old a distance is, once that matters. */
export function ageLine(fixedAt: number | null, now: number): string | null {
  if (fixedAt === null || now - fixedAt < HC_STALE_MS) return null;
  const seconds = Math.floor((now - fixedAt) / 1000);
  return seconds < 60 ? `As of ${seconds} s ago` : `As of ${Math.floor(seconds / 60)} min ago`;
}

/** How a seeker did. */
export type HcResultRow = { userId: string; state: HcSeatState; seconds: number };

/** The fastest finder first, and last who gave up. */
export function resultRows({ players, board, progress, scores }: CircleGame): HcResultRow[] {
  const rank = ({ state }: HcResultRow) => (state === 'found' ? 0 : state === 'gaveUp' ? 2 : 1);
  return players
    .flatMap((userId, seat) =>
      userId && seat + 1 !== (board[1] ?? 0)
        ? [{ userId, state: seatState(progress[seat]), seconds: scores[seat] ?? 0 }]
        : [],
    )
    .sort((a, b) => rank(a) - rank(b) || (a.state === 'found' ? a.seconds - b.seconds : 0));
}

export function rowValue({ state, seconds }: HcResultRow): string {
  if (state === 'found') return clock(seconds);
  return state === 'gaveUp' ? 'Gave up' : 'Not found';
}

/** Who hides in the next game: the fastest finder, else whoever sits after the hider. */
export function nextHider(game: CircleGame): string | null {
  const [first] = resultRows(game);
  if (first?.state === 'found') return first.userId;
  const seat = game.board[1] ?? 0;
  if (seat < 1) return null;
  return [...game.players.slice(seat), ...game.players.slice(0, seat)].find((userId) => userId !== null) ?? null;
}
