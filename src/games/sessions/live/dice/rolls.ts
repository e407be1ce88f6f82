import type { CircleGame } from '@/backend/models/game';
import { newRolls } from '@/games/kit/sounds/gameCues';
import { hasRolled, seatOf } from '../../model/circleGame';

/** The roll that lies on the table. */
export type RollView = {
  /** From 0. */
  seat: number;
  key: string;
  /** It has been seen landing. */
  landed: boolean;
  /** It came while the game was on show, and is thrown. */
  fresh: boolean;
};

export const isInFlight = (roll: RollView | null): boolean => roll !== null && roll.fresh && !roll.landed;

/** What lies on the table after a change of the game. Of several new rolls only the last is thrown. */
export function rollAfter(
  shown: RollView | null,
  before: CircleGame | null,
  game: CircleGame,
  me: string | null,
): RollView | null {
  if (game.kind !== 'dice') return null;
  if (!before) return restingRoll(game, me);
  const seat = newRolls(before, game).at(-1);
  return seat === undefined ? shown : { seat, key: `${game.id}:${seat}:${game.updatedAt}`, landed: false, fresh: true };
}

/** Of a game that was begun before anybody looked: the winner's roll, or the user's own, or the last. */
function restingRoll(game: CircleGame, me: string | null): RollView | null {
  const rolled = game.players.flatMap((player, seat) => (hasRolled(game, player) ? [seat] : []));
  const first = [game.winners[0] ?? null, me].map((user) => seatOf(game, user)).find((seat) => rolled.includes(seat));
  const seat = first ?? rolled.at(-1);
  return seat === undefined ? null : { seat, key: `${game.id}:${seat}:rest`, landed: true, fresh: false };
}
