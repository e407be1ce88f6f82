/*
 * Runs the registration against a local backend and its database, while the phone's own parts are
 * mocks that read and write one shared object. Signing in, registering and forgetting go through
 * the real client, and the results are read from the token table and from storage. The user and
 * the registration's module state live on from test to test, so the order of the tests matters.
 * The last one changes the database for good and has to stay last.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import type { NetworkInfo } from '@/platform/device/network.types';
import { arrive, type Person } from '@/testing/people';
import { startBackend, type Backend } from '../../../local/backend';

/** The phone: its token, whether it may show notifications, and whether it reaches its push service. */
const phone = vi.hoisted(() => ({
  token: 'token-1',
  granted: true,
  answers: true,
  reachable: true,
  asked: 0,
  unregistered: 0,
  tell: (() => {}) as (info: NetworkInfo) => void,
  front: (() => {}) as (inFront: boolean) => void,
}));
// Vitest moves these mocks above the imports, so the state they share has to come from vi.hoisted.
vi.mock('@/platform/background/notifications', () => ({
  notifications: {
    pushToken: async () => phone.token,
    onPushToken: () => () => {},
    setChannel: async () => {},
    async unregister() {
      if (!phone.reachable) throw new Error('no push service');
      phone.unregistered++;
    },
  },
}));
vi.mock('@/platform/device/permissions', () => ({
  permissions: {
    read: async () => ({ granted: phone.granted, mayAsk: true }),
    async ask() {
      phone.asked++;
      // Stands for a question that stays open: this promise never settles, so only a sign-out can
      // end the wait for it.
      if (!phone.answers) await new Promise(() => {});
      return { granted: true, mayAsk: false };
    },
  },
}));
vi.mock('@/platform/device/network', () => ({
  network: { watch: (_: string, listener: typeof phone.tell) => (phone.tell = listener) },
}));
vi.mock('@/platform/background/foreground', () => ({
  isInFront: () => true,
  onFrontChange(listener: typeof phone.front) {
    phone.front = listener;
    // Once the watch is stopped, a later change to the front reaches nobody.
    return () => (phone.front = () => {});
  },
}));

const PENDING = 'velmora.push.unregisterPending';
const FOR = 'velmora.push.registeredFor';

const modules = async () => ({
  ...(await import('./registration')),
  ...(await import('@/platform/kept/storage')),
});
const password = 'evening-light';

let backend: Backend;
let ada: Person<typeof modules>;

beforeAll(async () => {
  backend = await startBackend();
  ada = await arrive(backend, 'Ada', modules);
  // Ada needs a password to sign in again after a sign-out; each new sign-in gets an id of its
  // own.
  await ada.supabase.auth.updateUser({ password });
});
afterAll(async () => {
  await ada?.leave();
  await backend.close();
});
beforeEach(async () => {
  vi.restoreAllMocks();
  vi.spyOn(console, 'error').mockReturnValue();
  Object.assign(phone, { token: 'token-1', granted: true, answers: true, reachable: true, asked: 0, unregistered: 0 });
  // Clears only what is stored. The registration still remembers its last token and the sign-in
  // that ended last, which is why several tests begin with a new sign-in.
  await ada.storage.remove(PENDING, FOR);
});

const tokens = async () => {
  const { rows } = await backend.db.query<{ token: string }>('select token from private.push_tokens order by token');
  return rows.map(({ token }) => token);
};
const calls = (name: string, fetching: { mock: { calls: unknown[][] } }) =>
  fetching.mock.calls.filter(([url]) => String(url).endsWith(`/rpc/${name}`)).length;

async function signInAgain() {
  const { error } = await ada.supabase.auth.signInWithPassword({ email: 'ada@velmora.test', password });
  if (error) throw error;
}

it('registers once, forgets, and registers the same user again after a new sign-in', async () => {
  const fetching = vi.spyOn(globalThis, 'fetch');
  expect(await ada.registerThisPhone('somebody else')).toBeNull();
  // Both calls take turns in one queue. The second finds the same token and sign-in registered and
  // answers without a request, hence one call below.
  expect(await Promise.all([ada.registerThisPhone(ada.id), ada.registerThisPhone(ada.id)])).toEqual([
    'token-1',
    'token-1',
  ]);
  expect(calls('register_push_token', fetching)).toBe(1);
  expect(await tokens()).toEqual(['token-1']);

  // The sign-out is queued first and marks this sign-in as ended. The late call runs after it,
  // while the session still exists, and is refused by that mark.
  const forgotten = ada.forgetThisPhone();
  const late = ada.registerThisPhone(ada.id); // as when the app comes to the front during a sign-out
  await forgotten;
  expect(await late).toBeNull();
  expect(await tokens()).toEqual([]);
  expect(await ada.storage.readMany([PENDING, FOR])).toEqual([null, null]);

  await ada.supabase.auth.signOut({ scope: 'local' });
  expect(await ada.registerThisPhone(ada.id)).toBeNull();
  await signInAgain();
  expect(await ada.registerThisPhone(ada.id)).toBe('token-1');
  expect(await tokens()).toEqual(['token-1']);
  // The backend forgot the token itself, so the push service never had to be told.
  expect(phone.unregistered).toBe(0);
});

it('unregisters as soon as there is a network again, after a sign-out without one', async () => {
  await ada.registerThisPhone(ada.id);
  const offline = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('fetch failed'));
  phone.reachable = false;
  await ada.forgetThisPhone();
  // Forgetting is tried twice before the phone turns to its push service. As that fails too, the
  // debt is stored.
  expect(calls('forget_push_token', offline)).toBe(2);
  expect(await ada.storage.read(PENDING)).toBe('1');

  const tell = (connected: boolean) => phone.tell({ connected, reachable: connected });
  tell(false);
  tell(true);
  await ada.retryPendingUnregister(); // behind the one that the network started; the service is still away
  expect(await ada.storage.read(PENDING)).toBe('1');
  phone.reachable = true;
  tell(false);
  tell(true);
  // The network's return starts the retry without anybody waiting for it, so the outcome has to be
  // polled.
  await expect.poll(() => ada.storage.read(PENDING)).toBeNull();
  expect(phone.unregistered).toBe(1);
  // The paid debt removed both the network listener and the stored mark, so neither way
  // unregisters a second time.
  tell(false);
  tell(true);
  await ada.retryPendingUnregister();
  expect(phone.unregistered).toBe(1);
});

it('follows the phone without ever asking for the permission, and gives an abandoned one up', async () => {
  // The test before ended the last sign-in, which gets no more registrations.
  await signInAgain();
  phone.granted = false;
  const stop = ada.watchPushToken(ada.id);
  phone.front(true);
  expect(await ada.registerThisPhone(ada.id, { ask: false })).toBeNull();
  expect(phone.asked).toBe(0);
  // Without the option, asking is allowed, and the mocked question grants the permission.
  expect(await ada.registerThisPhone(ada.id)).toBe('token-1');
  // A new token no longer matches the remembered one, so coming to the front registers again.
  Object.assign(phone, { granted: true, token: 'token-2' });
  phone.front(true);
  await expect.poll(tokens).toContain('token-2');
  stop();

  await ada.abandonThisPhone();
  // The first call dropped the record of the user, so the second returns before it reaches the
  // push service.
  await ada.abandonThisPhone();
  expect(phone.unregistered).toBe(1);
  expect(await ada.storage.read(FOR)).toBeNull();
});

it("signs out although the browser's question for the permission was never answered", async () => {
  await signInAgain();
  Object.assign(phone, { granted: false, answers: false });
  const asking = ada.registerThisPhone(ada.id);
  // The question has to be open before the sign-out, which then ends the wait with the access read
  // earlier: not granted. The later call runs while a sign-out is still queued and so doesn't ask
  // at all.
  await expect.poll(() => phone.asked).toBe(1);
  const later = ada.registerThisPhone(ada.id);
  await ada.forgetThisPhone();
  expect(await Promise.all([asking, later])).toEqual([null, null]);
  expect(phone.asked).toBe(1);
  await signInAgain();
});

it('registers the next sign-in although the phone was slow to forget the last', async () => {
  await signInAgain();
  let goOn: (stored: null) => void = () => {};
  // Holds up the queue: the retry waits for this read until goOn is called, and the sign-out waits
  // behind it.
  vi.spyOn(ada.storage, 'read').mockReturnValueOnce(new Promise((resolve) => (goOn = resolve)));
  const busy = ada.retryPendingUnregister();
  // Reads the current sign-in at once, not when its turn comes. Otherwise it would find the new
  // sign-in there and end that one, and the last line would get null.
  const forgotten = ada.forgetThisPhone();
  await ada.supabase.auth.getSession();
  await signInAgain();
  goOn(null);
  await Promise.all([busy, forgotten]);
  expect(await ada.registerThisPhone(ada.id)).toBe('token-1');
});

it('registers at an older backend, which knows fewer facts', async () => {
  // Leaves only the form with two arguments. The calls with four and with three find no such
  // function, and the third attempt, with token and platform alone, succeeds.
  await backend.db.exec(`
    drop function public.register_push_token(text, text, text, int);
    create function public.register_push_token(p_token text, p_platform text) returns void language sql security definer
      as $$ insert into private.push_tokens (token, user_id, platform, app_variant) values (p_token, auth.uid(), p_platform, '') $$;
    grant execute on function public.register_push_token to authenticated`);
  // With the remembered token the registration could answer without asking the backend.
  phone.token = 'token-3';
  expect(await ada.registerThisPhone(ada.id)).toBe('token-3');
  expect(await tokens()).toContain('token-3');
});
