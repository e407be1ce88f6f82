import { useEffect, useState } from 'react';
import { reported } from '@/backend/client/report';
import type { GameKind } from '@/backend/models/game';
import { readScoreboard } from '../data/scores';

export type RoomWins = ReadonlyMap<string, { wins: number; played: number }>;

/** How often each member of a room has won and played this kind; null until it is read. A new `refresh` reads again. */
export function useRoomWins(roomId: string | null, kind: GameKind | null, refresh = 0): RoomWins | null {
  const [wins, setWins] = useState<RoomWins | null>(null);
  useEffect(() => {
    if (!roomId || !kind) return;
    let isOver = false;
    readScoreboard(roomId).then((rows) => {
      const ours = rows.filter((row) => row.kind === kind);
      const tally = ours.map(
        (row) => [row.userId, { wins: row.wins, played: row.wins + row.draws + row.losses }] as const,
      );
      if (!isOver) setWins(new Map(tally));
    }, reported('games.wins'));
    return () => {
      isOver = true;
    };
  }, [roomId, kind, refresh]);
  return wins;
}
