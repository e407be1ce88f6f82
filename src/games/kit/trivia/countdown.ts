/** A countdown that can be held without losing time. It knows no clock: `now` is always told, in ms. */
export type CountdownState = {
  running: boolean;
  /** Null while it is held. */
  endsAt: number | null;
  /** What was left when it was last started, held or resumed, in ms. */
  leftMs: number;
};

/** The usual pause before the next question. */
export const NEXT_SECONDS = 3;

const running = (now: number, leftMs: number): CountdownState => ({ running: true, endsAt: now + leftMs, leftMs });

export const startCountdown = (now: number, seconds = NEXT_SECONDS): CountdownState =>
  running(now, Math.max(0, seconds) * 1000);

export const holdCountdown = (state: CountdownState, now: number): CountdownState =>
  state.running ? { running: false, endsAt: null, leftMs: remainingMs(state, now) } : state;

export const resumeCountdown = (state: CountdownState, now: number): CountdownState =>
  state.running ? state : running(now, state.leftMs);

export const remainingMs = ({ endsAt, leftMs }: CountdownState, now: number): number =>
  endsAt === null ? leftMs : Math.max(0, endsAt - now);

/** The whole second to show. */
export const shownSecond = (state: CountdownState, now: number): number => Math.ceil(remainingMs(state, now) / 1000);

/** Never while it is held. */
export const isDue = (state: CountdownState, now: number): boolean => state.running && remainingMs(state, now) <= 0;

/** How long until another second shows, in ms; null while it is held. */
export function nextTickMs(state: CountdownState, now: number): number | null {
  if (!state.running) return null;
  const left = remainingMs(state, now);
  return left === 0 ? 0 : left % 1000 || 1000;
}

export const countdownWords = (second: number, last: boolean): string =>
  `${last ? 'Your score' : 'Next question'} in ${Math.max(0, second)}`;
