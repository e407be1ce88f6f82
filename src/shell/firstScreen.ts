/** The longest that the veil stays once its mark has finished, when no first screen has come. */
export const LAUNCH_HOLD_MAX_MS = 4000;

let isDrawn = false;
const waiting = new Set<() => void>();

/** The start screen only leads on, so it never counts. */
export const isFirstScreen = (path: unknown) => typeof path === 'string' && path !== '' && path !== '/';

/** Says that the app's first real screen stands. Only the first call of a run counts. */
export function markFirstScreen() {
  if (isDrawn) return;
  isDrawn = true;
  const listeners = [...waiting];
  waiting.clear();
  listeners.forEach((tell) => tell());
}

/** Tells when the first real screen stands, at once when it does. Answers the release. */
export function onFirstScreen(listener: () => void): () => void {
  if (isDrawn) {
    listener();
    return () => {};
  }
  waiting.add(listener);
  return () => void waiting.delete(listener);
}

export const veilMayLift = ({ markDone, shown, heldMs }: { markDone: boolean; shown: boolean; heldMs: number }) =>
  markDone && (shown || heldMs >= LAUNCH_HOLD_MAX_MS);
