import { secondsIn } from '@/clock';

/** How a stage's end is followed, in ms. */
export type StagePace = {
  /** How long after the end the server is first asked for the next stage: moves may still be on their way. */
  askAfter: number;
  /** How long until it is asked again. */
  askAgain: number;
  /** How often the clock is drawn. */
  draw: number;
  /** Whether the phone stays awake meanwhile. */
  awake: boolean;
};

/** For stages that people sit through. */
export const QUICK: StagePace = { askAfter: 250, askAgain: 1_000, draw: 250, awake: true };

/** For turns that last hours. */
export const SLOW: StagePace = { askAfter: 1_000, askAgain: 60_000, draw: 30_000, awake: false };

type Calls = {
  /** The server's time. */
  now: () => number;
  /** Asks the server for the next stage. A call that is early or comes twice does no harm there. */
  next: () => unknown;
  /** Tells when the app comes back to the front: its timers may have rested. */
  onFront: (listener: () => void) => () => void;
};

/** Asks for the next stage once this one has ended, and again until released: any call may be lost or come early. */
export function endStage(endsAt: number, { now, next, onFront }: Calls, { askAfter, askAgain }: StagePace): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  function look() {
    clearTimeout(timer);
    const early = endsAt + askAfter - now();
    if (early <= 0) next();
    // Never for long, because the server's time is measured while the stage already runs.
    timer = setTimeout(look, early > 0 ? Math.min(early, askAgain) : askAgain);
  }
  const release = onFront(look);
  look();
  return () => {
    clearTimeout(timer);
    release();
  };
}

/** Without those of a round that was broken off before all could see them: one's own come sooner. */
export const shownPicks = <Pick extends { round: number }>(
  picks: readonly Pick[],
  round: number,
  isRevealed: boolean,
): readonly Pick[] => (isRevealed ? picks : picks.filter((pick) => pick.round < round));

/** The whole seconds that a stage still has. */
export const secondsLeft = (lengthMs: number, passedMs: number): number => secondsIn(lengthMs - passedMs);
