import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';

type BlockadeChoice = { four: boolean; /** Each player's: 6 or 10. */ walls: number; timed: boolean };

/** Answers the new game's id. */
export const startBlockade = (roomId: string, { four, walls, timed }: BlockadeChoice): Promise<string> =>
  ask(supabase.rpc('start_blockade', { p_room: roomId, p_four: four, p_walls: walls, p_timed: timed }));

// `moves` is the game's count when the move was made: on another board it may no longer be what the player meant.

export async function bkStep(gameId: string, moves: number, cell: number): Promise<void> {
  await ask(supabase.rpc('bk_step', { p_game: gameId, p_moves: moves, p_cell: cell }));
}

export async function bkWall(gameId: string, moves: number, wall: number): Promise<void> {
  await ask(supabase.rpc('bk_wall', { p_game: gameId, p_moves: moves, p_wall: wall }));
}
