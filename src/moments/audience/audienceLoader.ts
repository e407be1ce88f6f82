import { report } from '@/backend/client/report';
import { createStore } from '@/store';
import type { AudienceData } from './loadAudience';

/** Keeps the people of a composer fresh: only the load that was asked for last counts. */
export function createAudienceLoader(load: () => Promise<AudienceData>) {
  const state = createStore<{ data: AudienceData | null; hasFailed: boolean }>({ data: null, hasFailed: false });
  let last: Promise<AudienceData> | null = null;

  function start(): Promise<AudienceData> {
    state.set({ ...state.get(), hasFailed: false });
    const loading = load();
    last = loading;
    loading.then(
      (data) => last === loading && state.set({ data, hasFailed: false }),
      (error: unknown) => {
        report(error, 'moment.audience');
        if (last === loading) state.set({ ...state.get(), hasFailed: true });
      },
    );
    return loading;
  }

  return {
    state,
    start,
    /** The load under way, or the one that has ended. */
    latest: () => last ?? start(),
  };
}
