import { useEffect } from 'react';
import type { CircleGame, CoupleGame } from '@/backend/models/game';
import { useReading } from '@/rooms/useReading';
import { listCircleGames, onCircleGames } from '../data/circleGames';
import { onCoupleGames, recentGames } from '../data/coupleGames';
import { inPlace, laterOfAll, withGame } from '../model/latest';

type Stamped = { id: string; updatedAt: number };
type Calls<Game> = {
  read: (roomId: string) => Promise<Game[]>;
  follow: (roomId: string, onGame: (game: Game) => void, onMissed: () => void) => () => void;
  where: string;
};

/** Where a game comes to stand in its list: at the front with each change, or where it first was. */
type Order = 'latest' | 'steady';

/** The games of a room as they change. Another room needs a key of its own. */
function useGames<Game extends Stamped>(roomId: string, { read, follow, where }: Calls<Game>, order: Order) {
  const placed = order === 'latest' ? withGame : inPlace;
  const games = useReading<Game[]>(() => read(roomId), where, {
    join: (shown = [], answer) => (order === 'latest' ? laterOfAll(shown, answer) : answer.reduce(inPlace, shown)),
  });
  const { load, change } = games;
  useEffect(
    () =>
      follow(
        roomId,
        (game) => change((shown = []) => placed(shown, game)),
        () => void load(),
      ),
    [roomId, load, change, follow, placed],
  );
  return games;
}

const ofCircles: Omit<Calls<CircleGame>, 'where'> = { read: listCircleGames, follow: onCircleGames };
const ofCouples: Omit<Calls<CoupleGame>, 'where'> = { read: recentGames, follow: onCoupleGames };

export const useCircleGames = (roomId: string, where: string, order: Order = 'latest') =>
  useGames(roomId, { ...ofCircles, where }, order);
export const useCoupleGames = (roomId: string, where: string, order: Order = 'latest') =>
  useGames(roomId, { ...ofCouples, where }, order);
