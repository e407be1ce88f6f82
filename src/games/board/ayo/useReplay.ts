import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useMotion } from '@/design/motion/useMotion';
import { playGameSound } from '@/games/sessions/sound/gameSound';
import { findMove, type Gain, type Moment, replayOf } from './replay';

const GAIN_MS = 1_500;
/** Behind its time by this, a replay was held up: the phone lay in a pocket, and its stones flew long ago. */
const STALE_MS = 1_500;
const VOLUME = 0.9;

const atRest = (board: readonly number[]): Moment => ({
  ms: 0,
  board,
  lit: null,
  stone: null,
  pulse: null,
  sound: null,
  gain: null,
});

type Shown = {
  moment: Moment;
  /** Another one for each moment. */
  key: number;
  /** The pit into which a seed fell last, and when. */
  pulse: { pit: number; key: number } | null;
  gains: readonly (Gain & { key: number })[];
};

/** Plays each change of the board as the move that it was. `isOld` says that the move was made a while ago. */
export function useReplay(board: readonly number[], lastPit: number | null, isOld: () => boolean): Shown {
  const { travel } = useMotion();
  const [shown, setShown] = useState<Shown>({ moment: atRest(board), key: 0, pulse: null, gains: [] });
  const latest = useRef(board);
  const gainTimers = useRef(new Set<ReturnType<typeof setTimeout>>());

  function show(moment: Moment) {
    setShown(({ key, pulse, gains }) => ({
      moment,
      key: key + 1,
      pulse: moment.pulse === null ? pulse : { pit: moment.pulse, key: key + 1 },
      gains: moment.gain ? [...gains, { ...moment.gain, key: key + 1 }] : gains,
    }));
    if (moment.sound) playGameSound(moment.sound, VOLUME);
    if (!moment.gain) return;
    const timer = setTimeout(() => {
      gainTimers.current.delete(timer);
      setShown((now) => ({ ...now, gains: now.gains.slice(1) }));
    }, GAIN_MS);
    gainTimers.current.add(timer);
  }

  /** Answers how to stop. */
  const follow = useEffectEvent((): (() => void) | undefined => {
    const before = latest.current;
    latest.current = board;
    const isSame = before.join() === board.join();
    const move = isSame || !travel || isOld() ? null : findMove(before, board, lastPit);
    if (!move) {
      show({ ...atRest(board), sound: isSame || travel ? null : 'stone_2' });
      return;
    }
    const moments = replayOf(before, board, move);
    let timer: ReturnType<typeof setTimeout> | undefined;
    let due = Date.now();
    function next() {
      const moment = Date.now() > due + STALE_MS ? atRest(board) : moments.shift();
      if (!moment) return;
      show(moment);
      due += moment.ms;
      if (moment.ms > 0) timer = setTimeout(next, Math.max(0, due - Date.now()));
    }
    next();
    return () => clearTimeout(timer);
  });
  const target = board.join();
  useEffect(() => follow(), [target, travel]);

  useEffect(() => {
    const timers = gainTimers.current;
    return () => timers.forEach(clearTimeout);
  }, []);
  return shown;
}
