import { useState } from 'react';
import { humanError } from '@/backend/client/humanError';
import { report } from '@/backend/client/report';
import { createStore, useStore } from '@/store';
import { refusalLine } from '../model/refusals';

type Attempt = {
  /** Names it in reports. */
  where: string;
  act: () => Promise<unknown>;
  /** The sentence for a failure that has none of its own. */
  fallback: string;
  sentenceOf?: (error: unknown) => string | null;
};

/** Starts games and changes settings, one thing at a time: what comes while another runs does nothing. */
export function createAttempts() {
  const state = createStore<{ busy: boolean; error: string | null }>({ busy: false, error: null });
  return {
    state,
    clear: () => state.set({ ...state.get(), error: null }),
    /** Never fails. Answers whether it was done. */
    async run({ where, act, fallback, sentenceOf = refusalLine }: Attempt): Promise<boolean> {
      if (state.get().busy) return false;
      state.set({ busy: true, error: null });
      let failure: string | null = null;
      try {
        await act();
      } catch (error) {
        report(error, where);
        failure = sentenceOf(error) ?? humanError(error, fallback);
      }
      state.set({ busy: false, error: failure });
      return failure === null;
    },
  };
}

export function useAttempts() {
  const [held] = useState(createAttempts);
  return { ...useStore(held.state), run: held.run, clear: held.clear };
}
