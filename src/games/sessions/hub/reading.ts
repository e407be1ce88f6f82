import { report } from '@/backend/client/report';
import { createStore } from '@/store';

/** `value` is null before the first good read, and `error` tells of the last one. */
export type Reading<T> = { value: T | null; error: unknown };

/**
 * Something that is read again and again: what was asked for last counts. `join` may keep of what is shown what is newer
 * than the answer.
 */
export function createReading<T>(
  read: () => Promise<T>,
  where: string,
  join: (shown: T | null, answer: T) => T = (_, answer) => answer,
) {
  const state = createStore<Reading<T>>({ value: null, error: null });
  let latest = 0;
  return {
    state,
    /** Never fails. */
    async load(): Promise<void> {
      const mine = ++latest;
      try {
        const answer = await read();
        if (mine === latest) state.set({ value: join(state.get().value, answer), error: null });
      } catch (error) {
        if (mine !== latest) return;
        report(error, where);
        state.set({ ...state.get(), error });
      }
    },
    /** Takes over what was heard of it meanwhile. */
    change: (next: (shown: T | null) => T) => state.set({ ...state.get(), value: next(state.get().value) }),
  };
}

export type Readable<T> = ReturnType<typeof createReading<T>>;
