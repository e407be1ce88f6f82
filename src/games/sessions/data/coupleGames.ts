import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import type { CoupleGame } from '@/backend/models/game';
import { toCoupleGame } from '../model/coupleGame';
import { followGame, followGames, followRematch, type RematchListener } from './gameFeeds';

// The two board games that a couple keeps going beside everything else.

const COLUMNS = 'id, kind, players, board, turn, winner, moves, status, ended_by, created_at, updated_at';

const COUPLE_GAMES = { table: 'couple_games', toGame: toCoupleGame } as const;

/** Answers the id of the new game, or of the one of this kind that is going on. */
export const startGame = (roomId: string, kind: CoupleGame['kind']): Promise<string> =>
  ask(supabase.rpc('start_game', { p_constellation: roomId, p_kind: kind }));

/** Null when the user may not see it, or there is none. */
export async function readGame(gameId: string): Promise<CoupleGame | null> {
  const row = await ask(supabase.from('couple_games').select(COLUMNS).eq('id', gameId).maybeSingle());
  return row && toCoupleGame(row);
}

/** The latest ten, the last change first. */
export async function recentGames(roomId: string): Promise<CoupleGame[]> {
  const games = supabase.from('couple_games').select(COLUMNS).eq('constellation_id', roomId);
  const rows = await ask(games.order('updated_at', { ascending: false }).limit(10));
  return rows.flatMap((row) => toCoupleGame(row) ?? []);
}

/** The move is a cell or, in connect four, a column, counted from 0. */
export async function playMove(gameId: string, move: number): Promise<void> {
  await ask(supabase.rpc('play_move', { p_game: gameId, p_move: move }));
}

export async function forfeitGame(gameId: string): Promise<void> {
  await ask(supabase.rpc('forfeit_game', { p_game: gameId }));
}

/** Answers the id of the game that follows, whoever asked for it first. */
export const rematchGame = (gameId: string): Promise<string> =>
  ask(supabase.rpc('rematch_couple_game', { p_game: gameId }));

/** The game that follows this one, if there is one. */
export async function readRematch(gameId: string): Promise<string | null> {
  const next = supabase.from('couple_games').select('id').eq('rematch_of', gameId);
  return (await ask(next.maybeSingle()))?.id ?? null;
}

/** Tells each later state of a game, also those that the feed itself has missed. */
export const onGame = (gameId: string, listener: (game: CoupleGame) => void): (() => void) =>
  followGame({ ...COUPLE_GAMES, read: readGame }, gameId, listener);

/** Tells the couple's games as they begin and change; `onMissed` says that the list is to be read again. */
export const onCoupleGames = (
  roomId: string,
  listener: (game: CoupleGame) => void,
  onMissed: () => void,
): (() => void) =>
  followGames(
    COUPLE_GAMES,
    { name: `couple_games_room:${roomId}`, filter: `constellation_id=eq.${roomId}` },
    listener,
    onMissed,
  );

/** Tells the game that follows this one. */
export const onRematch = (gameId: string, listener: RematchListener): (() => void) =>
  followRematch('couple_games', gameId, readRematch, listener);
