import type { CircleGame } from '@/backend/models/game';
import { seated } from '@/games/sessions/model/circleGame';

type Invited = Pick<CircleGame, 'kind' | 'status' | 'players' | 'circleId' | 'moves'>;

/** How far somebody's trivia game, which others can ask to join, has come. */
export function inviteOf(
  game: Pick<Invited, 'status' | 'players'> | null | undefined,
): 'none' | 'asked' | 'waiting' | 'together' | 'closed' {
  if (!game) return 'none';
  if (game.status === 'open') return seated(game).length > 1 ? 'asked' : 'waiting';
  return game.status === 'active' ? 'together' : 'closed';
}

/** Whether the user may ask to join this game. */
export function isInviteFor(
  game: Invited,
  me: string | null | undefined,
  circleId: string | null | undefined,
): boolean {
  if (!me || !circleId) return false;
  const isOpen = game.kind === 'trivia' && game.status === 'open' && game.circleId === circleId;
  return isOpen && Boolean(game.players[0]) && !game.players.includes(me);
}

/** What somebody reads who has asked to join. The name is the host's. */
export function askLine(game: Invited, me: string | null | undefined, name: string): string | null {
  const [host] = game.players;
  if (game.kind !== 'trivia' || !me || !host || host === me || !game.players.includes(me)) return null;
  if (game.status === 'open') return `Asked to join. Waiting for ${name} to say yes.`;
  return game.status === 'abandoned' && game.moves === 0 ? `${name} is playing alone for now.` : null;
}

export const callKicker = ({ status }: Pick<Invited, 'status'>, name: string): string =>
  status === 'open' ? `${name} is playing alone` : `${name} wants to play together`;
