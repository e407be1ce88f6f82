import type { CircleGame } from '@/backend/models/game';
import { hasAnswered, hasRolled, isLive, isSeated, scoreOf } from '../model/circleGame';
import { refusalOf } from '../model/refusals';

/** Whoever is in turn moves alone, so a further move was theirs. */
export const hasMoved = (
  me: string | null,
  before: { turn: string | null; moves: number },
  now: { moves: number },
): boolean => me !== null && before.turn === me && now.moves > before.moves;

/** Once a question's clock has run out, everybody counts as having answered it; only a point is proof then. */
function holdsAnswer(me: string | null, before: CircleGame, now: CircleGame): boolean {
  const hasPassed = now.round !== before.round || !isLive(now);
  if (!before.timed || !hasPassed) return hasAnswered({ ...now, round: before.round }, me);
  return scoreOf(now, me) > scoreOf(before, me);
}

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
      return isSeated(now, me) || now.moves > before.moves; // once the others play, it no longer matters
    case 'begin':
      return now.status === 'active';
    case 'lobby':
      return now.startsAt !== null;
    case 'leave':
      return !isSeated(now, me) || !isLive(now);
    case 'end':
      return !isLive(now);
    case 'answer':
      return refusalOf(error) !== 'not_this_question' && holdsAnswer(me, before, now);
    case 'roll':
      return hasRolled(now, me);
    default:
      return hasMoved(me, before, now);
  }
}
