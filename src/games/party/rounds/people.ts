import type { CircleGame } from '@/backend/models/game';
import { hasAnswered, seated } from '@/games/sessions/model/circleGame';
import type { GamePerson } from '@/games/sessions/model/gamePerson';

/** The players in the order of their seats. */
export const peopleOf = (game: Pick<CircleGame, 'players'>, nameOf: (userId: string) => string): GamePerson[] =>
  seated(game).map((userId) => ({ userId, name: nameOf(userId) }));

/** Those who have still to choose in this round. */
export const waitingIn = (game: CircleGame, people: readonly GamePerson[]): GamePerson[] =>
  people.filter(({ userId }) => !hasAnswered(game, userId));

/** "You" for the user. */
export const labelled = (me: string | null, nameOf: (userId: string) => string) => (userId: string) =>
  userId === me ? 'You' : nameOf(userId);
