import { createListeners } from '@/listeners';

/** The longest that the veil stays once its mark has finished, when no first screen has come. */
export const LAUNCH_HOLD_MAX_MS = 4000;

let isDrawn = false;
const waiting = createListeners();

/** The start screen only leads on, so it never counts. */
export const isFirstScreen = (path: unknown) => typeof path === 'string' && path !== '' && path !== '/';

/** Says that the app's first real screen stands. Only the first call of a run counts. */
export function markFirstScreen() {
  if (isDrawn) return;
  isDrawn = true;
  waiting.tell();
}

/** Tells when the first real screen stands, at once when it does. Answers the release. */
export function onFirstScreen(listener: () => void): () => void {
  if (isDrawn) {
    listener();
    return () => {};
  }
  return waiting.add(listener, listener);
}

export const veilMayLift = ({ markDone, shown, heldMs }: { markDone: boolean; shown: boolean; heldMs: number }) =>
  markDone && (shown || heldMs >= LAUNCH_HOLD_MAX_MS);
