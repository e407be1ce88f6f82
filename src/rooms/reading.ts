import { eachTimeOnline } from '@/backend/client/online';
import { report } from '@/backend/client/report';
import { createRetrying } from '@/backend/client/retrying';
import { createStore } from '@/store';
import { whileInFront } from './whileInFront';

/** `answer` is absent before the first good one, and `turn` says which reading it came of. `error` tells of the last. */
type Read<Answer> = { answer?: Answer; turn: number; error: unknown };

export type ReadingOptions<Answer> = {
  /** Reads again every so often: for what several people change at once, as in a shop. */
  againMs?: number;
  /** Keeps of what is shown what is newer than the answer. */
  join?: (shown: Answer | undefined, answer: Answer) => Answer;
};

export type Reading<Answer> = ReturnType<typeof createReading<Answer>>;

/** What a screen shows of the backend. What was asked for last counts, in whatever order the answers come. */
export function createReading<Answer>(
  read: () => Promise<Answer>,
  where: string,
  { againMs, join = (_, answer) => answer }: ReadingOptions<Answer> = {},
) {
  const state = createStore<Read<Answer>>({ turn: 0, error: null });
  let asked = 0;
  let answered = 0;
  let isOpen = false;
  const retrying = createRetrying(() => void load());

  /** Never fails. */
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
    const shown = state.get();
    state.set({ ...shown, ...next, ...('answer' in next && { answer: join(shown.answer, next.answer) }) });
    if (isOpen) retrying.ended(next.error);
  }

  return {
    state,
    load,
    /** How often it has been read by now. An answer with a later turn knows what has happened until now. */
    turns: () => asked,
    /** Takes over what was heard of it meanwhile. */
    change: (next: (shown: Answer | undefined) => Answer) =>
      state.set({ ...state.get(), answer: next(state.get().answer) }),
    /** Reads it now, and whenever the phone comes back online, until released. */
    start(): () => void {
      if (againMs !== undefined) {
        void load();
        return whileInFront(againMs, () => void load());
      }
      isOpen = true;
      const release = eachTimeOnline(load);
      return () => {
        isOpen = false;
        retrying.stop();
        release();
      };
    },
  };
}
