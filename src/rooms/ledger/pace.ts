/**
 * Runs whatever is asked for at once, and then at most once every so often: what is asked meanwhile waits, each work once.
 * Answers how to take a work back.
 */
export function createPace(everyMs: number): (work: () => void) => () => void {
  const waiting = new Set<() => void>();
  let restsUntil = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  function run() {
    timer = undefined;
    if (waiting.size > 0) restsUntil = Date.now() + everyMs;
    const works = [...waiting];
    waiting.clear();
    for (const work of works) work();
  }

  return (work) => {
    waiting.add(work);
    // A clock that was set back must not hold it up for longer.
    timer ??= setTimeout(run, Math.min(Math.max(restsUntil - Date.now(), 0), everyMs));
    return () => void waiting.delete(work);
  };
}
