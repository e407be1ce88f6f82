/*
 * Counts down one run at a time and calls back when it is due. The time left lives in a ref and
 * the second to show in state. The effect resumes the count when it starts and holds it again in
 * its cleanup, so a pause for either reason costs no time.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import {
  type CountdownState,
  holdCountdown,
  isDue,
  NEXT_SECONDS,
  nextTickMs,
  resumeCountdown,
  shownSecond,
  startCountdown,
} from '@/games/kit/trivia/countdown';
import { isInFront, onFrontChange } from '@/platform/background/foreground';

type Options = {
  /** Names what is waited for; another one counts anew, and null counts nothing. */
  run: string | null;
  held?: boolean;
  /** Called once for each run. */
  onDone: () => void;
  seconds?: number;
};

/** Counts down to the next question, and answers the second to show. It rests while the app isn't in front. */
export function useNextCountdown({ run, held = false, onDone, seconds = NEXT_SECONDS }: Options): number | null {
  const [inFront, setInFront] = useState(isInFront);
  const [shown, setShown] = useState<{ run: string; second: number } | null>(null);
  const counted = useRef<{ run: string; left: CountdownState; isDone: boolean } | null>(null);
  // Calls the `onDone` of the latest render without being a dependency, so a new callback doesn't
  // restart the effect.
  const done = useEffectEvent(onDone);
  useEffect(() => onFrontChange(setInFront), []);
  const isGoing = inFront && !held;
  useEffect(() => {
    if (run === null) {
      counted.current = null;
      return;
    }
    if (counted.current?.run !== run) {
      const now = Date.now();
      // Started and held at the same moment, so a run that begins during a pause keeps its full
      // time.
      counted.current = { run, left: holdCountdown(startCountdown(now, seconds), now), isDone: false };
    }
    if (!isGoing) return;
    const own = counted.current;
    own.left = resumeCountdown(own.left, Date.now());
    let timer: ReturnType<typeof setTimeout> | undefined;
    function tick() {
      const now = Date.now();
      setShown({ run: own.run, second: shownSecond(own.left, now) });
      if (!isDue(own.left, now)) {
        timer = setTimeout(tick, nextTickMs(own.left, now) ?? 1000);
      } else if (!own.isDone) {
        // Outlives a pause: when the effect runs again for a run that is already due, `onDone`
        // isn't called twice.
        own.isDone = true;
        done();
      }
    }
    tick();
    return () => {
      clearTimeout(timer);
      own.left = holdCountdown(own.left, Date.now());
    };
  }, [run, isGoing, seconds]);
  if (run === null) return null;
  // Until the first tick of a new run, the state still holds the second of the run before it.
  return shown?.run === run ? shown.second : seconds;
}
