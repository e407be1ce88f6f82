const PATIENCE_MS = 60_000;

/**
 * Runs a transfer that calls `moved` with everything that goes over. A phone that changes networks can leave one without
 * an end for ever: when nothing has moved for a minute, it is stopped and fails as after a lost connection.
 */
export function whileMoving<T>(run: (signal: AbortSignal, moved: () => void) => Promise<T>): Promise<T> {
  const stop = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  return new Promise<T>((resolve, reject) => {
    const moved = () => {
      clearTimeout(timer);
      timer = setTimeout(() => {
        reject(new Error('Network request timed out')); // a transfer that is stopped doesn't always say so
        stop.abort();
      }, PATIENCE_MS);
    };
    moved();
    run(stop.signal, moved).then(resolve, reject);
  }).finally(() => clearTimeout(timer));
}
