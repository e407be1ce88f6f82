import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import type { ScLine } from './scRules';

/** Starts a story with its first line, and answers the new game's id. */
export const startStoryChain = (circleId: string, genre: number, line: string): Promise<string> =>
  ask(supabase.rpc('start_story_chain', { p_circle: circleId, p_genre: genre, p_line: line }));

export const scWrite = async (gameId: string, round: number, line: string): Promise<void> =>
  void (await ask(supabase.rpc('sc_write', { p_game: gameId, p_round: round, p_line: line })));

/** Passes the turn on, once its time is over. */
export const scNext = async (gameId: string): Promise<void> =>
  void (await ask(supabase.rpc('sc_next', { p_game: gameId })));

/** Asks the writer for their line. */
export const scNudge = async (gameId: string): Promise<void> =>
  void (await ask(supabase.rpc('sc_nudge', { p_game: gameId })));

/** Who wrote which line, and what in it the user may read. */
export const scLines = async (gameId: string): Promise<ScLine[]> =>
  ((await ask(supabase.rpc('sc_lines', { p_game: gameId }))) ?? []).map(({ n, user_id, body }) => ({
    n: Number(n),
    userId: user_id,
    body: body || null,
  }));
