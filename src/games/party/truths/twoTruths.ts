/*
 * Wraps the game's database functions: two reads that turn rows into the camelCase types of the
 * rules, and three calls that send a move and return nothing. A missing answer reads as an empty
 * list, and a missing `lie` becomes null, which keeps "not known" apart from false.
 */
import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import type { TlNumber, TruthGuess, TruthLine } from './tlRules';

/**
 * Narrows a database value to a line number without throwing: 3 or "3" gives 3, while 1, 7 or null
 * all give 1.
 */
const numberIn = (value: unknown): TlNumber => {
  const n = Number(value);
  return n === 2 || n === 3 ? n : 1;
};

/** The lines that the user may read now; the lies among them show later. */
export const tlLines = async (gameId: string): Promise<TruthLine[]> =>
  ((await ask(supabase.rpc('tl_lines', { p_game: gameId }))) ?? []).map(({ user_id, n, body, lie }) => ({
    userId: user_id,
    n: numberIn(n),
    body: body ?? '',
    lie: lie ?? null,
  }));

export const tlGuesses = async (gameId: string): Promise<TruthGuess[]> =>
  ((await ask(supabase.rpc('tl_guesses', { p_game: gameId }))) ?? []).map(({ subject, user_id, pick }) => ({
    subject,
    userId: user_id,
    pick: numberIn(pick),
  }));

export const tlWrite = async (
  gameId: string,
  [one, two, three]: readonly [string, string, string],
  lie: TlNumber,
): Promise<void> =>
  void (await ask(supabase.rpc('tl_write', { p_game: gameId, p_one: one, p_two: two, p_three: three, p_lie: lie })));

export const tlGuess = async (gameId: string, round: number, pick: TlNumber): Promise<void> =>
  void (await ask(supabase.rpc('tl_guess', { p_game: gameId, p_round: round, p_pick: pick })));

export const tlNext = async (gameId: string): Promise<void> =>
  void (await ask(supabase.rpc('tl_next', { p_game: gameId })));
