import { useEffect, useEffectEvent, useRef } from 'react';
import type { CircleGame } from '@/backend/models/game';
import { screenReader } from '@/platform/keys/screenReader';
import { isTwoPlayer } from '../model/gameKinds';
import { seated } from '../model/circleGame';
import { statusLine } from '../model/gameLines';

/** Until the names of those who have just come are read. */
const NAMES_MS = 600;

/** Reads out who joins a game that waits, and that it begins. How it goes on stands in lines that are read out themselves. */
export function useSpokenStart(game: CircleGame | null, me: string | null, nameOf: (userId: string | null) => string) {
  const last = useRef<CircleGame | null>(null);
  const tell = useEffectEvent((before: CircleGame, now: CircleGame) => {
    if (last.current === null) return; // the user has left meanwhile
    const come = seated(now).filter((userId) => userId !== me && !seated(before).includes(userId));
    const joined = come.length > 0 ? `${come.map(nameOf).join(', ')} joined. ` : '';
    const begun = now.status === 'active' ? 'The game begins. ' : '';
    const turn = begun && isTwoPlayer(now.kind) ? statusLine(now, me, nameOf) : '';
    if (joined || begun) screenReader.announce(`${joined}${begun}${turn}`.trim());
  });
  useEffect(() => {
    const before = last.current;
    last.current = game;
    if (!game || before?.status !== 'open' || before.id !== game.id) return;
    setTimeout(() => tell(before, game), NAMES_MS);
  }, [game]);
  useEffect(() => () => void (last.current = null), []);
}
