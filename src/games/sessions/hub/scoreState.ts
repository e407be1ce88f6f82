/*
 * Keeps a room's scores together with the state of a request to reset them, in one store that a
 * screen can watch. Each action ends in a fresh read, so what is shown comes from the backend and
 * not from a guess at what the action did. The backend calls are passed in.
 */
import { humanError } from '@/backend/client/humanError';
import { report } from '@/backend/client/report';
import { createStore } from '@/store';
import { agreeLine, NO_RESET, resetRefusal, type ScoreboardRow, type ScoreResetState } from '../model/scoreboard';

type ScoreState = {
  /** Null until they are read. */
  rows: readonly ScoreboardRow[] | null;
  reset: ScoreResetState;
  busy: boolean;
  /** What agreeing has done. */
  notice: string | null;
  error: string | null;
};

type Calls = {
  rows: (roomId: string) => Promise<ScoreboardRow[]>;
  reset: (roomId: string) => Promise<ScoreResetState>;
  ask: (roomId: string) => Promise<void>;
  agree: (requestId: string) => Promise<string>;
  cancel: (requestId: string) => Promise<void>;
};

/** A room's scores, and the road to counting them anew. */
export function createScoreState(roomId: string, calls: Calls) {
  const state = createStore<ScoreState>({ rows: null, reset: NO_RESET, busy: false, notice: null, error: null });
  // Merges into the state as it is now, so a read and an action that overlap keep each other's
  // fields.
  const patch = (change: Partial<ScoreState>) => state.set({ ...state.get(), ...change });
  let latest = 0;

  /** Never fails. After a failed action its sentence stays. */
  async function read(failure: string | null = null): Promise<void> {
    // If read 1 answers after read 2 has begun, 1 no longer equals `latest` and its answer or
    // error is dropped.
    const mine = ++latest;
    if (failure) patch({ error: failure });
    try {
      const [rows, reset] = await Promise.all([calls.rows(roomId), calls.reset(roomId)]);
      if (mine === latest) patch({ rows, reset, error: failure });
    } catch (error) {
      if (mine !== latest) return;
      report(error, 'scoreboard.read');
      patch({ error: failure ?? humanError(error, "We couldn't load the scores. Try again.") });
    }
  }

  async function run(step: 'ask' | 'agree' | 'cancel'): Promise<void> {
    const { busy, reset } = state.get();
    // `busy` is set before the first await, so a second press finds it and does nothing.
    if (busy) return;
    patch({ busy: true, error: null, notice: null });
    try {
      if (step === 'ask') await calls.ask(roomId);
      else if (reset.requestId && step === 'cancel') await calls.cancel(reset.requestId);
      else if (reset.requestId) patch({ notice: agreeLine(await calls.agree(reset.requestId)) });
      await read();
    } catch (error) {
      report(error, `scoreboard.${step}`);
      await read(resetRefusal(error) ?? humanError(error, "That didn't go through. Try again."));
    } finally {
      patch({ busy: false });
    }
  }

  // The wrapper drops arguments, so nothing that a timer or listener passes is taken for a failure
  // sentence.
  return { state, read: () => read(), run };
}
