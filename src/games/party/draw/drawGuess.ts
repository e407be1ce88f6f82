import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import { timeOf } from '@/backend/models/time';
import type { DgFeedEntry, DgStroke, DgVerdict, DgWord } from './dgRules';

/** A drawing as it stood after one of its changes. */
export type DgReading = { /** Null when nothing is drawn. */ change: number | null; strokes: readonly DgStroke[] };

const verdictIn = (value: unknown): DgVerdict => (value === 'right' || value === 'close' ? value : 'wrong');

/** Chooses the word by its level, from 1. */
export const dgPick = async (gameId: string, round: number, level: number): Promise<void> =>
  void (await ask(supabase.rpc('dg_pick', { p_game: gameId, p_round: round, p_level: level })));

export const dgStroke = async (gameId: string, round: number, colour: number, pts: readonly number[]): Promise<void> =>
  void (await ask(supabase.rpc('dg_stroke', { p_game: gameId, p_round: round, p_colour: colour, p_pts: [...pts] })));

/** Takes the newest stroke back. */
export const dgUndo = async (gameId: string, round: number): Promise<void> =>
  void (await ask(supabase.rpc('dg_undo', { p_game: gameId, p_round: round })));

export const dgClear = async (gameId: string, round: number): Promise<void> =>
  void (await ask(supabase.rpc('dg_clear', { p_game: gameId, p_round: round })));

export const dgGuess = async (gameId: string, round: number, guess: string): Promise<DgVerdict> =>
  verdictIn(await ask(supabase.rpc('dg_guess', { p_game: gameId, p_round: round, p_guess: guess })));

/** Ends the stage if its time is over. */
export const dgNext = async (gameId: string): Promise<void> =>
  void (await ask(supabase.rpc('dg_next', { p_game: gameId })));

/** What the user may know of this round's word. */
export async function dgWord(gameId: string): Promise<DgWord | null> {
  const [row] = (await ask(supabase.rpc('dg_word', { p_game: gameId }))) ?? [];
  if (!row) return null;
  return {
    round: Number(row.round),
    words: Array.isArray(row.words) ? row.words.map(String) : null,
    word: row.word ?? null,
    hint: row.hint ?? null,
  };
}

/** The drawing of this round. */
export async function dgStrokes(gameId: string): Promise<DgReading> {
  const rows = (await ask(supabase.rpc('dg_strokes', { p_game: gameId }))) ?? [];
  return {
    change: rows[0] ? Number(rows[0].change) : null,
    strokes: rows.map(({ seq, colour, pts }) => ({ seq: Number(seq), colour: Number(colour), pts: pts.map(Number) })),
  };
}

/** The guesses of this round, oldest first. */
export const dgFeed = async (gameId: string): Promise<DgFeedEntry[]> =>
  ((await ask(supabase.rpc('dg_feed', { p_game: gameId }))) ?? []).map((row) => ({
    userId: row.user_id,
    body: row.body ?? null,
    verdict: verdictIn(row.verdict),
    points: Number(row.points) || 0,
    at: timeOf(row.guessed_at),
  }));
