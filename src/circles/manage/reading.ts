import { report } from '@/backend/client/report';
import { createStore } from '@/store';

/** A list that is read again and again. What was asked for last counts, in whatever order the answers come. */
export function createReading<Item>(read: () => Promise<Item[]>, where: string) {
  /** `list` is null before the first good read. `failed` tells of the last one. */
  const state = createStore<{ list: Item[] | null; failed: boolean }>({ list: null, failed: false });
  let asked = 0;
  let answered = 0;

  async function load(): Promise<void> {
    const mine = ++asked;
    const list = await read().catch((error: unknown) => report(error, where));
    if (mine < answered) return;
    answered = mine;
    state.set(list ? { list, failed: false } : { ...state.get(), failed: true });
  }

  return {
    state,
    load,
    /** Lets no read that is under way change anything. */
    drop(): void {
      answered = asked + 1;
    },
  };
}
