/*
 * Follows error records from `report` and the uncaught-error listener through storage to the
 * `log_errors` call. The mocks keep the listeners that `startObservability` registers, so the test
 * can play a crash and a sign-in itself. `phone` stands for what survives a restart, and `backend`
 * for the session and what has been received.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { startObservability } from './observability';
import { report } from './report';

/**
 * Mock factories run before the module's own constants exist, so what they share has to be hoisted
 * with them.
 */
const backend = vi.hoisted(() => ({
  session: null as object | null,
  tell: (() => {}) as (event: string) => void,
  crash: (() => {}) as (error: unknown, fatal: boolean) => void,
  logged: [] as { message: string; where?: string; fatal: boolean }[],
  isPicky: false,
}));
vi.mock('./supabase', () => ({
  supabase: {
    auth: {
      getSession: async () => ({ data: { session: backend.session } }),
      onAuthStateChange: (listener: typeof backend.tell) => (backend.tell = listener),
    },
    rpc: async (_: 'log_errors', { batch }: { batch: typeof backend.logged }) => {
      // The client reports a refusal as a resolved value. Status 400 is the one for which
      // `deliver` drops a batch.
      if (backend.isPicky) return { data: null, error: { message: 'unsupported', code: '22P05' }, status: 400 };
      backend.logged.push(...batch);
      return { data: null, error: null, status: 204 };
    },
  },
}));
vi.mock('@/platform/device/uncaughtErrors', () => ({
  onUncaughtError: (listener: typeof backend.crash) => (backend.crash = listener),
}));

/** What outlives the app. */
const phone: Record<string, string> = {};
vi.stubGlobal('localStorage', {
  getItem: (key: string) => phone[key] ?? null,
  setItem: (key: string, text: string) => void (phone[key] = text),
});
const stored = (): unknown[] => JSON.parse(phone['velmora.crashes'] ?? '[]');

afterEach(() => vi.restoreAllMocks());

it('tells the backend at the next sign-in what went wrong since the last run, and leaves nothing behind', async () => {
  const told = vi.spyOn(console, 'error').mockReturnValue();
  phone['velmora.crashes'] = JSON.stringify([{ message: 'why it crashed', where: 'global', fatal: true }]);
  const error = new Error('not sent to ada@velmora.example');
  report(error, 'chat.send');
  expect(told).toHaveBeenCalledWith('[velmora] chat.send:', error);
  startObservability();
  // The second call must add no listener, or the crash below would be recorded twice.
  startObservability();
  backend.crash(new Error('uncaught'), true);
  // This object has no prototype and can't be turned into text. `report` must survive it, and it
  // adds no record: the three are the old one, chat.send and the crash.
  report(Object.create(null), 'no.text');
  expect(stored()).toHaveLength(3); // at once, for an app that ends with it
  // Gives a delivery the chance to run. Without a session it fails, and the records stay.
  await new Promise((resolve) => setTimeout(resolve));
  expect(backend.logged).toEqual([]);

  // Set before the event, because `deliver` asks for the session again.
  backend.session = {};
  backend.tell('SIGNED_IN');
  await vi.waitFor(() => expect(stored()).toEqual([]));
  expect(backend.logged.map(({ message, where, fatal }) => [where, message, fatal])).toEqual([
    ['global', 'why it crashed', true],
    ['chat.send', 'not sent to [email]', false],
    ['global', 'uncaught', true],
  ]);

  // A refused batch leaves storage without being logged, and must not hold up the report after it.
  backend.isPicky = true;
  report(new Error('unreadable'), 'odd');
  await vi.waitFor(() => expect(stored()).toEqual([]));
  backend.isPicky = false;
  report(new Error('the next'), 'odd');
  await vi.waitFor(() => expect(backend.logged.at(-1)?.message).toBe('the next'));
});
