/** Runs pieces of work one after the other, in the order in which they come. One that fails holds up none. */
export function createTurns() {
  let last: Promise<unknown> = Promise.resolve();
  return <T>(work: () => Promise<T>): Promise<T> => {
    const done = last.then(work);
    last = done.catch(() => {});
    return done;
  };
}

/** The same for each of many things: `inTurn(id, work)` waits only for what concerns the same one. */
export function createTurnsEach() {
  const queues = new Map<string, ReturnType<typeof createTurns>>();
  return function inTurn<T>(id: string, work: () => Promise<T>): Promise<T> {
    const queue = queues.get(id) ?? createTurns();
    queues.set(id, queue);
    return queue(work);
  };
}
