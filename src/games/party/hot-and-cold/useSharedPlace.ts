import { useEffect, useState } from 'react';
import { humanError } from '@/backend/client/humanError';
import { useFailure } from '@/backend/client/useFailure';
import { report } from '@/backend/client/report';
import { refusalLine, refusalOf } from '@/games/sessions/model/refusals';
import { onFrontChange } from '@/platform/background/foreground';
import { keepAwake } from '@/platform/screen/keepAwake';
import { useLight } from '@/presence/LightContext';
import { placeAccess, sendFixes } from './hotColdData';

/** How long after the server said that sharing is paused it is tried again. */
const PAUSED_MS = 30_000;
const PAUSED = 'dark_writes_nothing';

/**
 * Sends the phone's place to the game while `isOn`, and keeps the phone awake for it. Answers why that fails, as a
 * sentence. `now` is the server's time.
 */
export function useSharedPlace(gameId: string, isOn: boolean, now: number) {
  const { darkUntil } = useLight();
  const [access, setAccess] = useState<Awaited<ReturnType<typeof placeAccess>> | null>(null);
  /** The phone tells only about where it is, whatever the user allows. */
  const [isRough, setRough] = useState(false);
  /** The server knew of a pause before this phone. */
  const [isRefused, setRefused] = useState(false);
  const [failure, setFailure] = useFailure();
  const isPaused = isRefused || (darkUntil !== null && darkUntil.getTime() > now);
  const isSending = isOn && access === 'exact' && !isPaused;

  useEffect(() => (isOn ? keepAwake() : undefined), [isOn]);

  useEffect(() => {
    if (!isOn) return;
    let isOver = false;
    const keep = (answer: typeof access) => isOver || setAccess(answer);
    const look = (asks: boolean) =>
      void placeAccess(asks).then(keep, (error) => {
        report(error, 'hotcold.permission');
        keep('off');
      });
    look(true);
    const release = onFrontChange((isInFront) => isInFront && look(false)); // the user may come from the settings
    return () => {
      isOver = true;
      release();
    };
  }, [isOn]);

  useEffect(() => {
    if (!isRefused) return;
    const again = setTimeout(() => setRefused(false), PAUSED_MS);
    return () => clearTimeout(again);
  }, [isRefused]);

  useEffect(() => {
    if (!isSending) return;
    let isOver = false;
    let stop = () => {};
    const failed = (error: unknown) => {
      if (isOver) return;
      if (refusalOf(error) === PAUSED) setRefused(true);
      else report(error, 'hotcold.fix');
    };
    sendFixes(gameId, (now) => isOver || setRough(now), failed).then(
      (release) => {
        if (isOver) return release();
        stop = release;
        setFailure(null);
      },
      (error) => {
        report(error, 'hotcold.watch');
        if (!isOver) setFailure(humanError(error, "Your location isn't coming through. Try again."));
      },
    );
    return () => {
      isOver = true;
      stop();
    };
  }, [gameId, isSending]);

  return {
    access: access === 'exact' && isRough ? ('rough' as const) : access,
    paused: isOn && isPaused ? refusalLine({ message: PAUSED }) : null,
    failure,
  };
}
