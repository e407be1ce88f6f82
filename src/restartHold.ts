let held = 0;

/** Keeps the app from restarting into an update by itself, for what that would cut off. Answers the release. */
export function holdRestart(): () => void {
  let isHeld = true;
  held++;
  return () => {
    if (isHeld) held--;
    isHeld = false;
  };
}

/** The same until the work has ended. */
export const holdingRestart = <T>(work: Promise<T>): Promise<T> => work.finally(holdRestart());

export const isRestartHeld = (): boolean => held > 0;
