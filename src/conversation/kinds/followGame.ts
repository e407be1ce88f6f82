import { reported } from '@/backend/client/report';
import type { CircleGame, CoupleGame, GameScope } from '@/backend/models/game';
import { circleSnapshot, coupleSnapshot, type GameSnapshot, type HeldSnapshot } from '@/backend/models/gameSnapshot';
import { onCircleGame, readCircleGame } from '@/games/sessions/data/circleGames';
import { onGame, readGame } from '@/games/sessions/data/coupleGames';

type Calls<Game> = {
  read: (gameId: string) => Promise<Game | null>;
  onChange: (gameId: string, tell: (game: Game) => void) => () => void;
  snapshotOf: (game: Game) => GameSnapshot;
};

const ofCouples: Calls<CoupleGame> = { read: readGame, onChange: onGame, snapshotOf: coupleSnapshot };
const ofCircles: Calls<CircleGame> = { read: readCircleGame, onChange: onCircleGame, snapshotOf: circleSnapshot };

type Show = (game: HeldSnapshot) => void;

/** Shows a game as it is and as it changes, until the returned function is called. */
export const followGame = (scope: GameScope, gameId: string, show: Show): (() => void) =>
  scope === 'couple' ? followWith(ofCouples, gameId, show) : followWith(ofCircles, gameId, show);

export function followWith<Game>({ read, onChange, snapshotOf }: Calls<Game>, gameId: string, show: Show) {
  let isOver = false;
  let hasChanged = false; // what the first read answers is then older than what shows
  const stop = onChange(gameId, (game) => {
    hasChanged = true;
    if (!isOver) show(snapshotOf(game));
  });
  read(gameId)
    .then((game) => {
      if (!isOver && !hasChanged) show(game ? snapshotOf(game) : 'gone');
    })
    .catch(reported('gameCard.read'));
  return () => {
    isOver = true;
    stop();
  };
}
