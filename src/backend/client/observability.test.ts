/*
 * Checks that errors are kept while nobody is signed in and delivered at the next sign-in. The
 * backend is a mock whose session the test sets and whose auth listener it calls. Records are
 * looked up in the app's own storage, under the key that a former run would have used.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { storage } from '@/platform/storage';
import { startObservability } from './observability';
import { report } from './report';

/**
 * Hoisted together with the mock factories, which run before ordinary constants are set.
 */
const backend = vi.hoisted(() => ({
  session: null as object | null,
  tell: (() => {}) as (event: string) => void,
  crash: (() => {}) as (error: unknown, fatal: boolean) => void,
  logged: [] as { message: string; where?: string; fatal: boolean }[],
}));
vi.mock('./supabase', () => ({
  supabase: {
    auth: {
      getSession: async () => ({ data: { session: backend.session } }),
      // Keeps the listener, so that the test decides when a sign-in happens.
      onAuthStateChange: (listener: typeof backend.tell) => (backend.tell = listener),
    },
    rpc: async (_: 'log_errors', { batch }: { batch: typeof backend.logged }) => {
      backend.logged.push(...batch);
      return { data: null, error: null, status: 204 };
    },
  },
}));
vi.mock('@/platform/uncaughtErrors', () => ({
  onUncaughtError: (listener: typeof backend.crash) => (backend.crash = listener),
}));

afterEach(() => vi.restoreAllMocks());

it('tells the backend at the next sign-in what went wrong since the last run, and leaves nothing behind', async () => {
  const told = vi.spyOn(console, 'error').mockReturnValue();
  // Plays a crash of the run before, written before anything starts to read it.
  await storage.write('velmora.crashes', JSON.stringify([{ message: 'why it crashed', where: 'global', fatal: true }]));
  const error = new Error('not sent to ada@velmora.example');
  report(error, 'chat.send');
  expect(told).toHaveBeenCalledWith('[velmora] chat.send:', error);
  startObservability();
  startObservability();
  backend.crash(new Error('uncaught'), true);
  report(Object.create(null), 'no.text');
  const stored = async () => JSON.parse((await storage.read('velmora.crashes')) ?? '[]');
  // Storage answers later, so the count is polled. The object without a prototype adds none to it.
  await vi.waitFor(async () => expect(await stored()).toHaveLength(3));
  expect(backend.logged).toEqual([]);

  // The session has to be there before the event: the flush it sets off asks for it and gives up
  // without one.
  backend.session = {};
  backend.tell('SIGNED_IN');
  // Storage empties only after the backend has taken the batch, so `logged` can be compared from
  // here on.
  await vi.waitFor(async () => expect(await stored()).toEqual([]));
  expect(backend.logged.map(({ message, where, fatal }) => [where, message, fatal])).toEqual([
    ['chat.send', 'not sent to [email]', false],
    ['global', 'uncaught', true],
    ['global', 'why it crashed', true],
  ]);
});
