import { ask } from '@/backend/client/ask';
import { supabase } from '@/backend/client/supabase';
import { idOf, oneOf, type RawAnswer } from '@/backend/models/fields';
import { timeIn } from '@/games/sessions/model/circleGame';
import type { PartyTier } from './partyMaths';

/** How bold a room's prompts are, and who has said so. Times are in milliseconds. */
export type PartyState = {
  /** The one in force. */
  tier: PartyTier;
  /** The one chosen for a group. */
  setting: PartyTier;
  setBy: string | null;
  setAt: number | null;
  spicyMine: boolean;
  spicyPartner: boolean;
};

const TIERS: readonly PartyTier[] = ['friendly', 'bold', 'spicy'];

export async function readPartyState(roomId: string): Promise<PartyState> {
  const [row]: readonly RawAnswer<'party_state'>[] = (await ask(supabase.rpc('party_state', { p_room: roomId }))) ?? [];
  return {
    tier: oneOf(TIERS, row?.tier) ?? 'friendly',
    setting: oneOf(TIERS, row?.setting) ?? 'friendly',
    setBy: idOf(row?.set_by),
    setAt: timeIn(row?.set_at),
    spicyMine: row?.spicy_mine === true,
    spicyPartner: row?.spicy_partner === true,
  };
}

/** For a group. */
export async function setPartyTier(roomId: string, tier: PartyTier): Promise<void> {
  await ask(supabase.rpc('set_party_tier', { p_room: roomId, p_tier: tier }));
}

/** The user's own yes or no to spicy prompts, in a couple's room. */
export async function setSpicy(roomId: string, on: boolean): Promise<void> {
  await ask(supabase.rpc('set_spicy', { p_room: roomId, p_on: on }));
}

/** Answers the game's id. */
export const startCoupleTable = (roomId: string, kind: 'ayo' | 'truthdare' | 'rather'): Promise<string> =>
  ask(supabase.rpc('start_couple_table', { p_room: roomId, p_kind: kind }));

export async function partyChoose(gameId: string, choice: 'truth' | 'dare'): Promise<void> {
  await ask(supabase.rpc('party_choose', { p_game: gameId, p_choice: choice }));
}

/** Asks for another prompt. */
export async function partySwap(gameId: string): Promise<void> {
  await ask(supabase.rpc('party_swap', { p_game: gameId }));
}

/** Ends the user's turn: answered or done, or else passed. */
export async function partyDone(gameId: string, done: boolean): Promise<void> {
  await ask(supabase.rpc('party_done', { p_game: gameId, p_done: done }));
}

export async function spinBottle(gameId: string): Promise<void> {
  await ask(supabase.rpc('spin_bottle', { p_game: gameId }));
}

/** Ends a table of truth or dare or of the bottle for everybody. */
export async function endTableGame(gameId: string): Promise<void> {
  await ask(supabase.rpc('end_table_game', { p_game: gameId }));
}
