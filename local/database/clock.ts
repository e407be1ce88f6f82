import type { Extension } from '@electric-sql/pglite';

/**
 * Gives the embedded Postgres a clock with microseconds. Its own tells milliseconds, so rows written in the same one
 * would have the same time, and lists that are ordered by it would shuffle them.
 * It has no alarms: they could only ring between two statements, and would keep an engine that has crashed in memory.
 */
export const clock: Extension = {
  name: 'clock',
  async setup(_pg, options: { instantiateWasm(imports: WebAssembly.Imports, done: unknown): unknown }) {
    const { instantiateWasm } = options;
    options.instantiateWasm = (imports, done) => {
      Object.assign(imports.env ?? {}, { emscripten_date_now: createClock(Date.now), _setitimer_js: () => 0 });
      return instantiateWasm(imports, done);
    };
    return { emscriptenOpts: options };
  },
};

/** Milliseconds with a fraction: each answer is a microsecond after the last one, or later. */
function createClock(now: () => number): () => number {
  let last = 0; // in microseconds
  return () => {
    const time = now() * 1000;
    const setBack = last - time > 1_000_000;
    last = setBack ? time : Math.max(time, last + 1);
    return (last + 0.5) / 1000; // cut off below the microsecond, where a double is no longer exact
  };
}
