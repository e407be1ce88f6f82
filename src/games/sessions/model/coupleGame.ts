/*
 * Turns a raw row of a couple's board game into the typed game, or into null when its id, kind or
 * status can't be read.
 */
import { idOf, listOf, numberOf, oneOf, type Raw } from '@/backend/models/fields';
import type { CoupleGame } from '@/backend/models/game';
import { timeIn, wholeNumbers } from './circleGame';

/** A couple's board game; null for one that this version of the app doesn't know. */
export function toCoupleGame(row: Raw<'couple_games'>): CoupleGame | null {
  const id = idOf(row.id);
  const kind = oneOf(['tictactoe', 'connect4'], row.kind);
  const status = oneOf(['active', 'won', 'draw', 'abandoned'], row.status);
  if (!id || !kind || !status) return null;
  // The defaults stand in for missing entries: one id gives [id, null], an empty list [null,
  // null]. Ids after the second are dropped.
  const [first = null, second = null] = listOf(row.players).map(idOf);
  return {
    id,
    kind,
    players: [first, second],
    board: wholeNumbers(row.board),
    turn: idOf(row.turn),
    winner: numberOf(row.winner),
    moves: numberOf(row.moves) ?? 0,
    status,
    endedBy: idOf(row.ended_by),
    updatedAt: timeIn(row.updated_at) ?? 0,
    createdAt: timeIn(row.created_at),
  };
}
