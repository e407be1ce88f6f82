/*
 * Ties a room's score state to the screen: it reads when the screen wakes, when `tick` changes,
 * when news of the scores arrives, and on a timer while a reset is open. Overlapping reads are
 * fine, since the score state keeps only the latest.
 */
import { useEffect, useState } from 'react';
import { eachTimeOnline } from '@/backend/client/online';
import { useAwake } from '@/design/motion/useAwake';
import { useStore } from '@/store';
import {
  agreeScoreReset,
  askScoreReset,
  cancelScoreReset,
  onScores,
  readResetState,
  readScoreboard,
} from '../data/scores';
import { createScoreState } from './scoreState';

/** Others can agree while nothing is heard of it. */
const OPEN_RESET_MS = 30_000;

const calls = {
  rows: readScoreboard,
  reset: readResetState,
  ask: askScoreReset,
  agree: agreeScoreReset,
  cancel: cancelScoreReset,
};

const begin = (roomId: string) => ({ roomId, scores: createScoreState(roomId, calls) });

/** The scores of a room while they are looked at. A new `tick` reads them again. */
export function useScores(roomId: string, me: string | null, tick: number) {
  const [held, setHeld] = useState(() => begin(roomId));
  // Set during render, so React renders again with the new room's state before the old scores are
  // painted.
  if (held.roomId !== roomId) setHeld(begin(roomId));
  const { scores } = held;
  const { read } = scores;
  const state = useStore(scores.state);
  const isAwake = useAwake();
  const isOpen = state.reset.requestId !== null;

  // `tick` isn't used inside; it is listed only to run the effect again.
  useEffect(() => {
    if (isAwake) return eachTimeOnline(read);
  }, [read, isAwake, tick]);
  useEffect(() => {
    if (me) return onScores(roomId, me, () => void read());
  }, [read, roomId, me]);
  useEffect(() => {
    if (!isAwake || !isOpen) return;
    const beat = setInterval(read, OPEN_RESET_MS);
    return () => clearInterval(beat);
  }, [read, isAwake, isOpen]);
  return { ...state, run: scores.run };
}
