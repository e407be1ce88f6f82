import { useEffect } from 'react';
import type { CircleGame, CoupleGame } from '@/backend/models/game';
import { listCircleGames, onCircleGames } from '../data/circleGames';
import { onCoupleGames, recentGames } from '../data/coupleGames';
import { laterOfAll, withGame } from '../model/latest';
import { createReading } from './reading';
import { useReading } from './useReading';

type Stamped = { id: string; updatedAt: number };
type Calls<Game> = {
  read: (roomId: string) => Promise<Game[]>;
  follow: (roomId: string, onGame: (game: Game) => void, onMissed: () => void) => () => void;
  where: string;
};

/** The games of a room as they change, the latest change first. */
function useGames<Game extends Stamped>(roomId: string, { read, follow, where }: Calls<Game>) {
  const games = useReading<Game[]>(roomId, (id) =>
    createReading(
      () => read(id),
      where,
      (shown, answer) => laterOfAll(shown ?? [], answer),
    ),
  );
  const { load, change } = games;
  useEffect(
    () =>
      follow(
        roomId,
        (game) => change((shown) => withGame(shown ?? [], game)),
        () => void load(),
      ),
    [roomId, load, change, follow],
  );
  return games;
}

const ofCircles: Omit<Calls<CircleGame>, 'where'> = { read: listCircleGames, follow: onCircleGames };
const ofCouples: Calls<CoupleGame> = { read: recentGames, follow: onCoupleGames, where: 'couples.games.read' };

export const useCircleGames = (roomId: string, where: string) => useGames(roomId, { ...ofCircles, where });
export const useCoupleGames = (roomId: string) => useGames(roomId, ofCouples);
