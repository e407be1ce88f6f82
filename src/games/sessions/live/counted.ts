import type { CircleGame } from '@/backend/models/game';
import { hasAnswered, hasRolled, isLive, isSeated } from '../model/circleGame';
import { refusalOf } from '../model/refusals';

/** Whoever is in turn moves alone, so a further move was theirs. */
export const hasMoved = (
  me: string | null,
  before: { turn: string | null; moves: number },
  now: { moves: number },
): boolean => me !== null && before.turn === me && now.moves > before.moves;

/** Whether a game holds what the user wanted to do, although an error came back. */
export function hasCounted(
  me: string | null,
  step: string,
  before: CircleGame,
  now: CircleGame,
  error: unknown,
): boolean {
  switch (step) {
    case 'join':
      return isSeated(now, me);
    case 'begin':
      return now.status === 'active';
    case 'lobby':
      return now.startsAt !== null;
    case 'leave':
      return !isSeated(now, me) || !isLive(now);
    case 'end':
      return !isLive(now);
    case 'answer': // once a question has passed, everybody counts as having answered
      return refusalOf(error) !== 'not_this_question' && hasAnswered({ ...now, round: before.round }, me);
    case 'roll':
      return hasRolled(now, me);
    default:
      return hasMoved(me, before, now);
  }
}
