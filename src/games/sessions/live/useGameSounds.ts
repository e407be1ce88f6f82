import { useEffect, useRef } from 'react';
import type { CircleGame } from '@/backend/models/game';
import { circleCues } from '@/games/kit/sounds/gameCues';
import { hasAnswered, isSeated, secondsLeft, seatOf } from '../model/circleGame';
import { playGameSound } from '../sound/gameSound';
import { useCuePlayer } from '../sound/useGameSound';

/** From here on the clock of the user's own move is heard. */
const TICKS_FROM = 5;

/** What is heard of a game's changes, and of its clock. */
export function useGameSounds(game: CircleGame | null, me: string | null, now: number): void {
  const play = useCuePlayer();
  const last = useRef<CircleGame | null>(null);
  useEffect(() => {
    const before = last.current;
    if (!game || game === before) return;
    last.current = game;
    const cues = circleCues(before, game, me);
    const seat = seatOf(game, me);
    // The user's own answer has sounded already.
    const isOwn = game.kind === 'trivia' && (game.progress[seat] ?? 0) > (before?.progress[seat] ?? 0);
    play(isOwn ? cues.filter(({ sound }) => sound !== 'pick') : cues);
  }, [game]);

  const left = game && isMyMove(game, me) ? secondsLeft(game, now) : null;
  const tick = left !== null && left > 0 && left <= TICKS_FROM ? left : null;
  useEffect(() => {
    if (tick !== null) playGameSound('tick');
  }, [tick]);
}

function isMyMove(game: CircleGame, me: string | null): boolean {
  if (game.status !== 'active' || me === null) return false;
  return game.kind === 'trivia' ? isSeated(game, me) && !hasAnswered(game, me) : game.turn === me;
}
