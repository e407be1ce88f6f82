import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import type { MlTallyRow } from './mlRules';

/** Answers the new game's id. */
export const startMostLikely = (circleId: string, deck: string): Promise<string> =>
  ask(supabase.rpc('start_most_likely', { p_circle: circleId, p_deck: deck }));

/** Votes for a player, oneself included. */
export const mlVote = async (gameId: string, round: number, target: string): Promise<void> =>
  void (await ask(supabase.rpc('ml_vote', { p_game: gameId, p_round: round, p_target: target })));

export const mlNext = async (gameId: string): Promise<void> =>
  void (await ask(supabase.rpc('ml_next', { p_game: gameId })));

/** The votes of the rounds that have been shown. */
export const mlTally = async (gameId: string): Promise<MlTallyRow[]> =>
  ((await ask(supabase.rpc('ml_tally', { p_game: gameId }))) ?? []).map((row) => ({
    round: Number(row.round),
    target: row.target,
    votes: Number(row.votes),
    spotlightBy: row.spotlight_by || null,
  }));

/** The user's own yes or no to the spicy deck. */
export const setMlSpicy = async (circleId: string, on: boolean): Promise<void> =>
  void (await ask(supabase.rpc('set_ml_spicy', { p_circle: circleId, p_on: on })));

/** Who has said yes to the spicy deck. */
export const mlSpicyPeople = async (circleId: string): Promise<string[]> =>
  (await ask(supabase.rpc('ml_spicy_people', { p_circle: circleId }))) ?? [];
