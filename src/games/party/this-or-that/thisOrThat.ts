import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import type { TtPickRow } from './ttRules';

/** Answers the new game's id. */
export const startThisOrThat = (roomId: string, topic: string): Promise<string> =>
  ask(supabase.rpc('start_this_or_that', { p_room: roomId, p_topic: topic }));

export const ttPick = async (gameId: string, round: number, side: number): Promise<void> =>
  void (await ask(supabase.rpc('tt_pick', { p_game: gameId, p_round: round, p_side: side })));

export const ttNext = async (gameId: string): Promise<void> =>
  void (await ask(supabase.rpc('tt_next', { p_game: gameId })));

/** The picks of the rounds that have been shown, and the user's own. */
export const ttPicks = async (gameId: string): Promise<TtPickRow[]> =>
  ((await ask(supabase.rpc('tt_picks', { p_game: gameId }))) ?? []).map(({ round, user_id, side }) => ({
    round: Number(round),
    userId: user_id,
    side: Number(side) === 1 ? 1 : 0,
  }));
