import { useEffect, useRef, useState } from 'react';
import type { CircleGame } from '@/backend/models/game';
import { endSound } from '@/games/kit/sounds/gameCues';
import { isLive } from '../../model/circleGame';
import { useCuePlayer } from '../../sound/useGameSound';
import { isInFlight, rollAfter, type RollView } from './rolls';

/** How long the dice lie before the end of their game is heard. */
const END_AFTER = 700;

type Seen = {
  game: CircleGame | null;
  roll: RollView | null;
  /** The game has ended while it was on show. */
  hasEnded: boolean;
};

/** The dice on the table, and how their game's end sounds. */
export function useRolls(game: CircleGame | null, me: string | null) {
  const [seen, setSeen] = useState<Seen>({ game: null, roll: null, hasEnded: false });
  if (game && game !== seen.game) {
    const isEnd = seen.game !== null && isLive(seen.game) && (game.status === 'won' || game.status === 'draw');
    setSeen({ game, roll: rollAfter(seen.roll, seen.game, game, me), hasEnded: seen.hasEnded || isEnd });
  }
  const { roll, hasEnded } = seen;
  const rolling = isInFlight(roll);
  const play = useCuePlayer();
  const end = useRef<'quiet' | 'after the dice' | 'heard'>('quiet');

  useEffect(() => {
    if (game?.kind !== 'dice' || !hasEnded || end.current === 'heard') return;
    if (rolling) {
      end.current = 'after the dice';
      return;
    }
    const at = end.current === 'after the dice' ? END_AFTER : 0;
    end.current = 'heard';
    play([{ sound: endSound(game, me), at }]);
  }, [hasEnded, rolling]);

  return {
    roll,
    /** Dice are in the air. */
    rolling,
    land() {
      play([{ sound: 'reveal', at: 0 }]);
      setSeen((now) =>
        now.roll?.key === roll?.key && now.roll ? { ...now, roll: { ...now.roll, landed: true } } : now,
      );
    },
  };
}
