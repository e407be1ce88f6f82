import { reported } from '@/backend/client/report';
import type { GameSnapshot, HeldSnapshot } from '@/backend/models/gameSnapshot';

export type Calls<Game> = {
  read: (gameId: string) => Promise<Game | null>;
  onChange: (gameId: string, tell: (game: Game) => void) => () => void;
  snapshotOf: (game: Game) => GameSnapshot;
};

export type Show = (game: HeldSnapshot) => void;

/** Shows a game by these calls, until the returned function is called. */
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
