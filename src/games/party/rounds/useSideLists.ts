import { useEffect, useState } from 'react';
import type { CircleGame } from '@/backend/models/game';
import { useStore } from '@/store';
import { createSideLists } from './sideLists';

type Options<T> = {
  read: (gameId: string) => Promise<T>;
  /** Stands until the first answer. */
  first: T;
  /** Names the reading in reports. */
  where: string;
  /** The stage of the round, where another one shows more of the lists. */
  stage?: string | number | boolean;
  /** What else changes them, as `moves`. */
  on?: string | number | boolean;
};

/**
 * What a game has besides its row. `isRead` is false until something has come, and `isOfRound` while it is still that of
 * the round or the stage before.
 */
export function useSideLists<T>(game: CircleGame, { read, first, where, stage = '', on }: Options<T>) {
  const [side] = useState(() => createSideLists(first, where));
  const { id, round, status } = game;
  const key = `${id} ${round} ${stage}`;
  useEffect(() => side.stop, [side]);
  useEffect(() => void side.follow(key, () => read(id)), [side, key, status, on]);
  const { of, lists } = useStore(side.shown);
  return { lists, isRead: of !== null, isOfRound: of === key, reload: side.load };
}
