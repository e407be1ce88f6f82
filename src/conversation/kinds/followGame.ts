import type { CircleGame, CoupleGame, GameScope } from '@/backend/models/game';
import { circleSnapshot, coupleSnapshot } from '@/backend/models/gameSnapshot';
import { onCircleGame, readCircleGame } from '@/games/sessions/data/circleGames';
import { onGame, readGame } from '@/games/sessions/data/coupleGames';
import { type Calls, followWith, type Show } from './followWith';

const ofCouples: Calls<CoupleGame> = { read: readGame, onChange: onGame, snapshotOf: coupleSnapshot };
const ofCircles: Calls<CircleGame> = { read: readCircleGame, onChange: onCircleGame, snapshotOf: circleSnapshot };

/** Shows a game as it is and as it changes, until the returned function is called. */
export const followGame = (scope: GameScope, gameId: string, show: Show): (() => void) =>
  scope === 'couple' ? followWith(ofCouples, gameId, show) : followWith(ofCircles, gameId, show);
