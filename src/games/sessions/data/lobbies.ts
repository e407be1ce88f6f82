import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import { oneOf, type RawAnswer, textOf } from '@/backend/models/fields';
import { timeOf } from '@/backend/models/time';
import type { LobbyRoster } from '../model/lobby';

/** Gives an open game its countdown, and answers when it ends, in milliseconds of the server's time. */
export const openLobby = async (gameId: string, seconds: number): Promise<number> =>
  timeOf(await ask(supabase.rpc('open_lobby', { p_game: gameId, p_seconds: seconds })));

export async function lobbyRoster(gameId: string): Promise<LobbyRoster> {
  const rows: readonly RawAnswer<'lobby_roster'>[] =
    (await ask(supabase.rpc('lobby_roster', { p_game: gameId }))) ?? [];
  return {
    people: rows.flatMap((row) => {
      const userId = textOf(row.user_id);
      return userId ? { userId, state: oneOf(['in', 'seen'], row.state) ?? 'unseen' } : [];
    }),
    mutedByMe: rows.some((row) => row.muted_by_me === true),
  };
}

/** Tells the server that a countdown is over. */
export async function lobbyDue(gameId: string): Promise<void> {
  await ask(supabase.rpc('lobby_due', { p_game: gameId }));
}

/** The user has looked at an open game. */
export async function gameSeen(gameId: string): Promise<void> {
  await ask(supabase.rpc('game_seen', { p_game: gameId }));
}

/** Keeps the lobby of this game from calling the user, on all their phones. */
export async function muteGame(gameId: string, on: boolean): Promise<void> {
  await ask(supabase.rpc('mute_circle_game', { p_game: gameId, p_on: on }));
}
