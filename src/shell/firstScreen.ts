/** The longest that the veil stays once its mark has finished, when no first screen has come. */
export const LAUNCH_HOLD_MAX_MS = 4000;

/** The start screen only leads on, so it never counts. */
export const isFirstScreen = (path: unknown) => typeof path === 'string' && path !== '' && path !== '/';

export const veilMayLift = ({ markDone, shown, heldMs }: { markDone: boolean; shown: boolean; heldMs: number }) =>
  markDone && (shown || heldMs >= LAUNCH_HOLD_MAX_MS);
