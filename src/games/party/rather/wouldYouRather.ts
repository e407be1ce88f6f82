import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import type { RatherPick } from './wrRules';

/** Answers the new game's id. */
export const startWouldYouRather = (roomId: string): Promise<string> =>
  ask(supabase.rpc('start_would_you_rather', { p_room: roomId }));

export const wrPick = async (gameId: string, round: number, side: number): Promise<void> =>
  void (await ask(supabase.rpc('wr_pick', { p_game: gameId, p_round: round, p_side: side })));

/** Changes the user's side, once, while the split shows. */
export const wrSwitch = async (gameId: string, round: number): Promise<void> =>
  void (await ask(supabase.rpc('wr_switch', { p_game: gameId, p_round: round })));

export const wrNext = async (gameId: string): Promise<void> =>
  void (await ask(supabase.rpc('wr_next', { p_game: gameId })));

/** The sides of the rounds that have been shown, and the user's own. */
export const wrPicks = async (gameId: string): Promise<RatherPick[]> =>
  ((await ask(supabase.rpc('wr_picks', { p_game: gameId }))) ?? []).map(({ round, user_id, side, switched }) => ({
    round: Number(round),
    userId: user_id,
    side: side === 1 ? 1 : 0,
    switched: !!switched,
  }));
