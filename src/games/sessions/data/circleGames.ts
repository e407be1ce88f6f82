import { ask } from '@/backend/client/ask';
import { serverNow } from '@/backend/client/serverClock';
import { supabase } from '@/backend/client/supabase';
import { numberOf, oneOf, type RawAnswer, textOf } from '@/backend/models/fields';
import type { CircleGame, GameKind } from '@/backend/models/game';
import { toCircleGame, wholeNumbers } from '../model/circleGame';
import { KINDS } from '../model/gameKinds';
import type { LeaderboardRow } from '../model/standings';
import { followGame, followGames, followRematch, type RematchListener } from './gameFeeds';

const COLUMNS =
  'id, constellation_id, kind, pack, seats, players, status, board, turn, round, round_at, scores, progress, winners, moves, ended_by, timed, deadline, forfeit, starts_at, created_at, updated_at';

export const CIRCLE_GAMES = { table: 'circle_games', toGame: toCircleGame } as const;

/** How long a lobby is still shown after its start, in which the server begins or closes it. */
const LOBBY_GRACE_MS = 5_000;

const known = (rows: readonly Parameters<typeof toCircleGame>[0][]): CircleGame[] =>
  rows.flatMap((row) => toCircleGame(row) ?? []);

/** The games of a room, the latest change first. */
export async function listCircleGames(circleId: string): Promise<CircleGame[]> {
  const games = supabase.from('circle_games').select(COLUMNS).eq('constellation_id', circleId);
  return known(await ask(games.order('updated_at', { ascending: false }).limit(40)));
}

/** Null when the user may not see it, or there is none. */
export async function readCircleGame(gameId: string): Promise<CircleGame | null> {
  const row = await ask(supabase.from('circle_games').select(COLUMNS).eq('id', gameId).maybeSingle());
  return row && toCircleGame(row);
}

/** The games of all the user's rooms that are about to begin, the first one first. */
export async function listLiveLobbies(): Promise<CircleGame[]> {
  const since = new Date(serverNow() - LOBBY_GRACE_MS).toISOString();
  const lobbies = supabase.from('circle_games').select(COLUMNS).eq('status', 'open').gt('starts_at', since);
  return known(await ask(lobbies.order('starts_at').limit(8)));
}

/** The game that follows this one, if there is one. */
export async function readCircleRematch(gameId: string): Promise<string | null> {
  const next = supabase.from('circle_games').select('id').eq('rematch_of', gameId);
  return (await ask(next.maybeSingle()))?.id ?? null;
}

/** Answers the new game's id. Only trivia has a pack. */
export const startCircleGame = (
  circleId: string,
  kind: GameKind,
  timed: boolean,
  pack: string | null = null,
): Promise<string> =>
  ask(
    supabase.rpc('start_circle_game', {
      p_circle: circleId,
      p_kind: kind,
      p_pack: kind === 'trivia' ? pack : null,
      p_timed: timed,
    }),
  );

export async function joinCircleGame(gameId: string): Promise<void> {
  await ask(supabase.rpc('join_circle_game', { p_game: gameId }));
}

export async function beginCircleGame(gameId: string): Promise<void> {
  await ask(supabase.rpc('begin_circle_game', { p_game: gameId }));
}

export async function leaveCircleGame(gameId: string): Promise<void> {
  await ask(supabase.rpc('leave_circle_game', { p_game: gameId }));
}

/** The move is a cell, a column or a pit, counted from 0. */
export async function playCircleMove(gameId: string, move: number): Promise<void> {
  await ask(supabase.rpc('play_circle_move', { p_game: gameId, p_move: move }));
}

/** Has the server settle a clock that has run out. An early call does nothing. */
export async function checkCircleClock(gameId: string): Promise<void> {
  await ask(supabase.rpc('check_circle_clock', { p_game: gameId }));
}

/** Whether the option was right. Questions and options count from 0. */
export const answerCircleQuestion = async (gameId: string, question: number, pick: number): Promise<boolean> =>
  (await ask(supabase.rpc('answer_circle_question', { p_game: gameId, p_question: question, p_pick: pick }))) === true;

/** The two faces. */
export const rollCircleDice = async (gameId: string): Promise<number[]> =>
  wholeNumbers(await ask(supabase.rpc('roll_circle_dice', { p_game: gameId })));

/** Answers the id of the game that follows, whoever asked for it first. */
export const rematchCircleGame = (gameId: string): Promise<string> =>
  ask(supabase.rpc('rematch_circle_game', { p_game: gameId }));

export async function readLeaderboard(circleId: string): Promise<LeaderboardRow[]> {
  const rows: readonly RawAnswer<'circle_leaderboard'>[] =
    (await ask(supabase.rpc('circle_leaderboard', { p_circle: circleId }))) ?? [];
  return rows.flatMap((row) => {
    const [userId, kind] = [textOf(row.user_id), oneOf(KINDS, row.kind)];
    if (!userId || !kind) return [];
    return {
      userId,
      kind,
      played: numberOf(row.played) ?? 0,
      wins: numberOf(row.wins) ?? 0,
      playedMonth: numberOf(row.played_month) ?? 0,
      winsMonth: numberOf(row.wins_month) ?? 0,
    };
  });
}

/** Tells the games of a room as they begin and change; `onMissed` says that the list is to be read again. */
export const onCircleGames = (
  circleId: string,
  onGame: (game: CircleGame) => void,
  onMissed: () => void,
): (() => void) =>
  followGames(
    CIRCLE_GAMES,
    { name: `circle_games:${circleId}`, filter: `constellation_id=eq.${circleId}` },
    onGame,
    onMissed,
  );

/** Tells each later state of a game, also those that the feed itself has missed. */
export const onCircleGame = (gameId: string, onGame: (game: CircleGame) => void): (() => void) =>
  followGame({ ...CIRCLE_GAMES, read: readCircleGame }, gameId, onGame);

/** Tells the game that follows this one. */
export const onCircleRematch = (gameId: string, listener: RematchListener): (() => void) =>
  followRematch('circle_games', gameId, readCircleRematch, listener);
