import { useEffect, useReducer } from 'react';
import { reported } from '@/backend/client/report';
import { serverNow } from '@/backend/client/serverClock';
import type { CircleGame } from '@/backend/models/game';
import { useAwake } from '@/design/motion/useAwake';
import { isSeated } from '@/games/sessions/model/circleGame';
import { onFrontChange } from '@/platform/background/foreground';
import { keepAwake } from '@/platform/screen/keepAwake';
import { endStage, QUICK, type StagePace } from './stage';

/** Behind another screen only the last of a stage counts: what was written there is sent by itself. */
const BELL_MS = 2_000;

type Stage = {
  game: Pick<CircleGame, 'id' | 'status' | 'players' | 'roundAt'>;
  me: string | null;
  /** From `roundAt` on; null for a stage without a clock. */
  lengthMs: number | null;
  /** Asks the server for the next stage. Only players do. */
  next: (gameId: string) => Promise<void>;
  /** Names the call in reports. */
  where: string;
  /** Reads the row again, in case its news was lost. */
  refresh: () => Promise<void>;
  pace?: StagePace;
};

/**
 * Ends the current stage of a party game when its time is over, and answers how much of it has passed, in ms. A stage
 * that hasn't begun stands at 0.
 */
export function useStage({ game, me, lengthMs, next, where, refresh, pace = QUICK }: Stage): number {
  'use no memo'; // or the first answer would be kept
  const [, draw] = useReducer((count: number) => count + 1, 0);
  const { id, roundAt } = game;
  const isPlayer = isSeated(game, me);
  const isRunning = game.status === 'active' && roundAt !== null && lengthMs !== null;
  const isAwake = useAwake();
  useEffect(() => {
    if (!isRunning) return;
    let beat: ReturnType<typeof setInterval> | undefined;
    const begin = () => void (beat = setInterval(draw, pace.draw));
    const rest = isAwake ? 0 : roundAt + lengthMs - BELL_MS - serverNow();
    const waiting = rest > 0 ? setTimeout(begin, rest) : begin();
    return () => {
      clearTimeout(waiting ?? undefined);
      clearInterval(beat);
    };
  }, [isRunning, isAwake, pace, roundAt, lengthMs]);
  useEffect(() => {
    if (isRunning && pace.awake) return keepAwake();
  }, [isRunning, pace]);
  useEffect(() => {
    if (!isRunning || !isPlayer) return;
    return endStage(
      roundAt + lengthMs,
      {
        now: serverNow,
        next: () => void next(id).catch(reported(where)).then(refresh),
        onFront: (listener) => onFrontChange((inFront) => inFront && listener()),
      },
      pace,
    );
  }, [id, isRunning, isPlayer, roundAt, lengthMs, pace]);
  return roundAt === null ? 0 : Math.max(0, serverNow() - roundAt);
}
