import { errorSentences } from '@/backend/client/errorSentences';
import { humanError } from '@/backend/client/humanError';
import { onBackOnline } from '@/backend/client/online';
import { report } from '@/backend/client/report';
import { createStore } from '@/store';
import type { RematchListener } from '../data/gameFeeds';
import { laterOf } from '../model/latest';

export type LiveState<Game> = {
  /** "gone" when there is no game, or none that this version of the app knows. */
  phase: 'reading' | 'read' | 'gone' | 'failed';
  game: Game | null;
  /** The sentence to show. */
  error: string | null;
  /** An action runs. */
  busy: boolean;
  /** The game that follows this one, when it was there before the screen. */
  nextId: string | null;
};

export type LiveCalls<Game> = {
  read: (gameId: string) => Promise<Game | null>;
  follow: (gameId: string, tell: (game: Game) => void) => () => void;
  followNext: (gameId: string, listener: RematchListener) => () => void;
  /** Names the game, and what is done with it, in reports. */
  where: { game: string; step: string };
  /** The sentence for an action that failed. */
  sentence: (error: unknown, fallback: string, step: string) => string;
  /** Whether the game shows that the action counted all the same: its answer may have been lost. */
  counted: (step: string, before: Game, now: Game, error: unknown) => boolean;
};

type Stamped = { id: string; updatedAt: number };

/** One game as a screen shows it: always its latest state, and one action at a time. */
export function createLiveGame<Game extends Stamped>(gameId: string, calls: LiveCalls<Game>) {
  const state = createStore<LiveState<Game>>({
    phase: 'reading',
    game: null,
    error: null,
    busy: false,
    nextId: null,
  });
  const patch = (change: Partial<LiveState<Game>>) => state.set({ ...state.get(), ...change });
  /** The action whose failure shows. */
  let failed: { step: string; before: Game; why: unknown } | null = null;
  let goTo: ((nextId: string) => void) | null = null;
  let isActing = false;

  const hasCounted = (now: Game) => failed !== null && calls.counted(failed.step, failed.before, now, failed.why);

  function take(game: Game) {
    const { game: shown, phase, error } = state.get();
    const now = laterOf(shown, game);
    if (now === shown) return;
    patch({ game: now, phase: 'read', error: phase !== 'read' || hasCounted(now) ? null : error });
  }

  /** Never fails. What it can't read, the feed brings later. */
  async function read(): Promise<void> {
    try {
      const game = await calls.read(gameId);
      if (game) take(game);
      else patch({ phase: 'gone', game: null, error: null }); // also for somebody who was removed while they played
    } catch (error) {
      if (state.get().game) return;
      report(error, `${calls.where.game}.read`);
      patch({ phase: 'failed', error: humanError(error, "We couldn't load this game. Try again.") });
    }
  }

  /** One that comes while another runs does nothing, also within the same frame. */
  async function alone(step: string, fallback: string, run: () => Promise<void>): Promise<boolean> {
    const before = state.get().game;
    if (isActing || !before) return false;
    isActing = true;
    failed = null;
    let sentence: string | null = null;
    const telling = setTimeout(() => patch({ busy: true, error: null })); // drawing it first would hold up the request
    try {
      await run();
      return true;
    } catch (error) {
      await read();
      const now = state.get().game ?? before;
      if (calls.counted(step, before, now, error)) return true;
      failed = { step, before, why: error };
      report(error, `${calls.where.step}.${step}`);
      sentence = calls.sentence(error, fallback, step);
      return false;
    } finally {
      clearTimeout(telling);
      isActing = false;
      patch({ busy: false, error: sentence });
    }
  }

  function leaveFor(nextId: string) {
    const go = goTo;
    goTo = null; // the feed and the answer may both tell of it
    go?.(nextId);
  }

  return {
    state,
    read,
    /** Runs an action and shows what became of the game. Answers whether it counted. */
    act: (step: string, run: () => Promise<unknown>, fallback: string): Promise<boolean> =>
      alone(step, fallback, async () => {
        await run();
        await read();
      }),
    /** Asks for the game that follows, and goes there. */
    rematch: (ask: (gameId: string) => Promise<string>): Promise<boolean> =>
      alone('again', "A new game didn't start. Try again.", async () => leaveFor(await ask(gameId))),
    /** Follows the game until released. `go` leads to the one that somebody begins after it. */
    start(go: (nextId: string) => void): () => void {
      goTo = go;
      const stops = [
        calls.follow(gameId, take),
        calls.followNext(gameId, { made: leaveFor, known: (nextId) => patch({ nextId }) }),
        onBackOnline(() => {
          if (state.get().error === errorSentences.offline) patch({ error: null });
          void read();
        }),
      ];
      return () => {
        goTo = null;
        for (const stop of stops) stop();
      };
    },
  };
}
