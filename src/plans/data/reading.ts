import { eachTimeOnline } from '@/backend/client/online';
import { report } from '@/backend/client/report';
import { createRetrying } from '@/backend/client/retrying';
import { onFrontChange } from '@/platform/foreground';
import { whileInFront } from '@/rooms/whileInFront';
import { createStore } from '@/store';

/** `answer` is absent before the first good one, and `turn` says which reading it came of. `error` tells of the last. */
type Read<Answer> = { answer?: Answer; turn: number; error: unknown };

/**
 * What a screen shows of the backend. What was asked for last counts, in whatever order the answers come. `againMs` is
 * for what several people change at once, as in a shop.
 */
export function createReading<Answer>(read: () => Promise<Answer>, where: string, againMs?: number) {
  const state = createStore<Read<Answer>>({ turn: 0, error: null });
  let asked = 0;
  let answered = 0;
  let isOpen = false;
  const retrying = createRetrying(() => void load());

  async function load(): Promise<void> {
    const mine = ++asked;
    const next = await read().then(
      (answer) => ({ answer, turn: mine, error: null }),
      (error: unknown) => {
        report(error, where);
        return { error };
      },
    );
    if (mine < answered) return;
    answered = mine;
    state.set({ ...state.get(), ...next });
    if (isOpen) retrying.ended(next.error);
  }

  return {
    state,
    load,
    /** How often it has been read by now. An answer with a later turn knows what has happened until now. */
    turns: () => asked,
    /** Reads it now and whenever the app comes to the front or back online: a screen open overnight shows today. */
    start(): () => void {
      if (againMs !== undefined) {
        void load();
        return whileInFront(againMs, () => void load());
      }
      isOpen = true;
      const releases = [eachTimeOnline(load), onFrontChange((inFront) => inFront && void load())];
      return () => {
        isOpen = false;
        retrying.stop();
        releases.forEach((release) => release());
      };
    },
  };
}
