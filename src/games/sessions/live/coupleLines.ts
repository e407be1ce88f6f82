import type { CoupleGame } from '@/backend/models/game';

/** Who has won, as a game of a circle tells it. */
export const winnersOf = ({ players, winner }: CoupleGame): string[] =>
  players.flatMap((player, at) => (player && winner === at + 1 ? [player] : []));

const hasWon = (game: CoupleGame, user: string): boolean => winnersOf(game).includes(user);

/** How a couple's game stands, in one line. */
export function coupleStatus(game: CoupleGame, me: string, partner: string): string {
  const { status, endedBy, turn } = game;
  if (status === 'draw') return "It's a draw.";
  if (status === 'won') return hasWon(game, me) ? 'You won!' : `${partner} won.`;
  if (status === 'active') return turn === me ? 'Your turn.' : `${partner}'s turn.`;
  if (endedBy === null) return 'No one moved for two weeks, so this game ended.';
  return `${endedBy === me ? 'You' : partner} ended this game.`;
}

/** The same, as the end of the game. */
export const coupleResult = (game: CoupleGame, me: string, partner: string): string =>
  game.status === 'won' && !hasWon(game, me) ? `${partner} won!` : coupleStatus(game, me, partner);
