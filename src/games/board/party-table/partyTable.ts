import { notThereYet } from '@/games/notThereYet';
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

export const readPartyState = (_roomId: string): Promise<PartyState> => notThereYet();

/** For a group. */
export const setPartyTier = (_roomId: string, _tier: PartyTier): Promise<void> => notThereYet();

/** The user's own yes or no to spicy prompts, in a couple's room. */
export const setSpicy = (_roomId: string, _on: boolean): Promise<void> => notThereYet();

/** Answers the game's id. */
export const startCoupleTable = (_roomId: string, _kind: 'ayo' | 'truthdare' | 'rather'): Promise<string> =>
  notThereYet();

/** Ends a table of truth or dare or of the bottle for everybody. */
export const endTableGame = (_gameId: string): Promise<void> => notThereYet();
