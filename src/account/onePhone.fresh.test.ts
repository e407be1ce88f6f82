/*
 * Runs the account code against a local backend, with an object in memory as the phone's storage,
 * and follows a few people through sign-up, sign-out, lost networks and ended sessions. `open`
 * loads the modules anew and starts a session; `reopen` closes the running app first, while
 * `phone` keeps its entries. The tests build on each other and must run in this order: who is
 * signed in, their password and what the phone holds pass from one to the next. A broken network
 * is made by replacing `fetch` for a few calls.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { WebSocket } from 'ws';
import { startBackend, type Backend } from '../../local/backend';
import { statusOf } from './authState';

/** One phone, which two people use in turn. What it stores outlives the app. */
const phone: Record<string, string> = Object.create({
  // The methods sit on the prototype, so `Object.keys(phone)` lists stored entries alone. `hasOwn`
  // keeps a key such as `getItem` from finding a method.
  getItem: (key: string) => (Object.hasOwn(phone, key) ? phone[key] : null),
  setItem: (key: string, text: string) => void (phone[key] = text),
  removeItem: (key: string) => void delete phone[key],
});

let backend: Backend;
let app: Awaited<ReturnType<typeof open>>;

beforeAll(async () => {
  backend = await startBackend({ settings: { auth: { mailInterval: 0 } } });
  // The globals have to stand before `open` imports the client, which may read them on loading.
  vi.stubGlobal('WebSocket', WebSocket);
  vi.stubGlobal('localStorage', phone);
  vi.stubEnv('APP_MANIFEST', JSON.stringify({ extra: { supabaseUrl: backend.url, supabaseAnonKey: backend.anonKey } }));
  vi.spyOn(console, 'error').mockReturnValue();
  app = await open();
});
afterAll(async () => {
  await app?.close();
  vi.unstubAllGlobals();
  await backend.close();
});

/** Starts the app, as after it was closed. */
async function open() {
  // Without the reset the imports would return the modules of the app before, with their state
  // still in them.
  vi.resetModules();
  const { supabase } = await import('@/backend/client/supabase');
  const { createAccount } = await import('./createAccount');
  const { wipeAfterSignOut } = await import('./accountData');
  const devices = await import('./devices');
  const { wasSignedOutElsewhere } = await import('./lastSignOut');
  const { session, actions } = createAccount();
  const stop = session.start();
  const status = () => statusOf(session.state.get());
  return {
    ...actions,
    ...devices,
    wasSignedOutElsewhere,
    wipeAfterSignOut,
    supabase,
    status,
    reaches: (wanted: string) => expect.poll(status).toBe(wanted),
    name: () => {
      const { read } = session.state.get();
      return read?.ok ? read.profile?.display_name : undefined;
    },
    // An app that isn't stopped could go on renewing tokens and writing to the storage that the
    // next one uses.
    async close() {
      stop();
      await supabase.auth.stopAutoRefresh();
      await supabase.removeAllChannels();
    },
  };
}

async function reopen() {
  await app.close();
  app = await open();
}

/**
 * The first mail has to be the newest, since a person gets several codes in the course of the
 * tests. No mail gives an empty code.
 */
const codeFor = async (email: string) => (await backend.mailbox.list(email))[0]?.code ?? '';
const emailOf = (name: string) => `${name.toLowerCase()}@velmora.test`;
const ok = { ok: true };

/**
 * Leaves `name` signed in with a finished profile and a draft on the phone. On the way it tries an
 * address in capitals with spaces around it, a wrong code, a code with a gap in the middle and a
 * name that is refused at 25 characters.
 */
async function signUp(name: string, password: string) {
  expect(await app.sendSignUpCode(` ${emailOf(name).toUpperCase()} `)).toEqual(ok);
  expect(await app.verifySignUpCode(emailOf(name), '000000')).toMatchObject({ ok: false, status: 403 });
  const code = await codeFor(emailOf(name));
  expect(await app.verifySignUpCode(emailOf(name), `${code.slice(0, 3)} ${code.slice(3)}`)).toEqual(ok);
  expect(app.status()).toBe('needs-password'); // at once, or its screen would take the code again
  expect(await app.setNewPassword(password)).toEqual(ok);
  expect(app.status()).toBe('needs-profile');
  expect(await app.createProfile('x'.repeat(25))).toMatchObject({ ok: false });
  expect(await app.createProfile(` ${name} `)).toEqual(ok);
  expect(await app.createProfile(name)).toEqual(ok); // a second tap
  await app.reaches('ready');
  expect(app.name()).toBe(name);
  phone['velmora.draft.room'] = `by ${name}`;
}

/** Leaves a token that has to be renewed. */
function runOut() {
  const stored = Object.keys(phone).find((key) => key.startsWith('sb-')) ?? '';
  // Only the expiry changes, to one second after the start of 1970; the rest of the session stays,
  // so that it can be renewed. Someone has to be signed in, as an empty text can't be parsed.
  phone[stored] = JSON.stringify({ ...JSON.parse(phone[stored] ?? ''), expires_at: 1 });
}

/** Where anything of a person could still stand. */
const traces = () => Object.keys(phone).filter((key) => /^sb-|draft|owner|push\.registeredFor/.test(key));

it('signs one person up and out, and shows the next one nothing of them', async () => {
  await app.reaches('signed-out');
  await signUp('Ada', 'evening-light');
  await reopen();
  await app.reaches('ready');
  expect(phone['velmora.draft.room']).toBe('by Ada');

  await app.signOut();
  await app.reaches('signed-out');
  await app.wipeAfterSignOut();
  expect(traces()).toEqual([]);
  await signUp('Noor', 'morning-light');
});

it('keeps the account closed after a sign-out without network, and the data of whoever comes back', async () => {
  const offline = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('fetch failed'));
  await app.signOut();
  offline.mockRestore();
  await app.reaches('signed-out');
  expect(Object.keys(phone).filter((key) => key.startsWith('sb-'))).toEqual([]);
  expect(await app.signInWithPassword(emailOf('Noor'), 'morning-light')).toEqual(ok);
  expect(app.status()).toBe('ready');
  // The test wiped nothing in between, and the same person came back, so the draft is still there.
  expect(phone['velmora.draft.room']).toBe('by Noor');

  const again = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('fetch failed'));
  await app.signOut();
  again.mockRestore();
  await reopen();
  await app.reaches('signed-out');
  // This time nobody signs in again, and the start of the app clears what was left.
  await expect.poll(traces).toEqual([]);
  expect(await app.wasSignedOutElsewhere()).toBe(false);
});

it('refuses wrong passwords before the auth service hears of them, and says when to come back', async () => {
  const answers = [];
  for (let tries = 0; tries < 6; tries++) answers.push(await app.signInWithPassword(emailOf('Noor'), 'a guess'));
  expect(answers[0]).toEqual({ ok: false, message: 'Invalid login credentials' });
  expect(answers.at(-1)).toMatchObject({ ok: false, final: true, message: expect.stringContaining('Try again at') });
});

it('replaces a forgotten password, but not by the old one', async () => {
  const reset = async (password: string) => {
    expect(await app.requestPasswordReset(emailOf('Noor'))).toEqual(ok);
    return app.resetPasswordWithCode(emailOf('Noor'), await codeFor(emailOf('Noor')), password);
  };
  expect(await app.resetPasswordWithCode(emailOf('Noor'), '000000', 'new-light')).toMatchObject({ stage: 'code' });
  phone['velmora.account.owner'] = 'ada';
  // The code is right and the password is the old one. Such a refusal must leave the phone signed
  // out and its owner entry alone, which is why another owner was planted above.
  expect(await reset('morning-light')).toMatchObject({ ok: false, stage: 'password' });
  await app.reaches('signed-out');
  expect(phone['velmora.account.owner']).toBe('ada');
  await backend.db.query('delete from private.proved_emails'); // as for who never had a code before
  expect(await reset('new-light')).toEqual(ok);
  expect(app.status()).toBe('ready');
  expect(app.name()).toBe('Noor');
});

it('reads the account again when the first request went out as a stranger’s', async () => {
  const send = fetch;
  const early = vi.spyOn(globalThis, 'fetch').mockImplementation((input, init) => {
    if (!String(input).includes('/profiles?')) return send(input, init);
    // The mock removes itself at the first request for a profile, so only that one goes without
    // the user's token. The last check, that `fetch` is the real one again, proves that such a
    // request was made.
    early.mockRestore();
    return send(input, { ...init, headers: { apikey: backend.anonKey } });
  });
  delete phone['velmora.account.kept'];
  await reopen();
  await app.reaches('ready');
  expect(fetch).toBe(send);
});

it('opens without a network for whoever was signed in, although their token has run out', async () => {
  const offline = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('fetch failed'));
  runOut();
  await reopen();
  await app.reaches('ready');
  expect(app.name()).toBe('Noor');
  offline.mockRestore();
  // With the network back, asking for the session renews it, and the planted expiry of 1 gives way
  // to a later one.
  expect((await app.supabase.auth.getSession()).data.session?.expires_at).toBeGreaterThan(1);
  await app.reaches('ready');
});

it('is told when another phone ends its session, and leaves nothing behind', async () => {
  await expect
    .poll(async () => (await app.myDevices()).map(({ model }) => model))
    .toEqual([expect.stringContaining(' on ')]);
  const [device] = await app.myDevices();
  // Ends the session on the server only. The phone notices when it has to renew its token, which
  // `runOut` brings about.
  await backend.db.query('delete from auth.sessions where id = $1', [device?.sessionId]);
  runOut();
  await app.supabase.auth.getSession();
  await app.reaches('signed-out');
  await expect.poll(traces).toEqual([]);
  await reopen();
  expect(await app.wasSignedOutElsewhere()).toBe(true);
});

it('takes a password that was saved although the answer was lost', async () => {
  await app.sendSignUpCode(emailOf('Sam'));
  expect(await app.verifySignUpCode(emailOf('Sam'), await codeFor(emailOf('Sam')))).toEqual(ok);
  const send = fetch;
  const lost = vi.spyOn(globalThis, 'fetch').mockImplementation(async (input, init) => {
    // The password reaches the server and then the answer is dropped, so the second attempt sends
    // one that is already set.
    if (init?.method === 'PUT') await send(input, init);
    throw new TypeError('fetch failed');
  });
  expect(await app.setNewPassword('night-light')).toMatchObject({ ok: false });
  lost.mockRestore();
  expect(app.status()).toBe('needs-password');
  expect(await app.setNewPassword('night-light')).toEqual(ok);
  expect(app.status()).toBe('needs-profile');
  await app.signOut();
});

it('answers a broken connection like any refusal', async () => {
  const offline = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('fetch failed'));
  const email = emailOf('Ada');
  // `Promise.all` would reject if one call threw, so this also checks that the failures come back
  // as results.
  const results = await Promise.all([
    app.sendSignUpCode(email),
    app.verifySignUpCode(email, '123456'),
    app.signInWithPassword(email, 'evening-light'),
    app.requestPasswordReset(email),
    app.resetPasswordWithCode(email, '123456', 'evening-light'),
    app.signInWithGoogle(),
  ]);
  offline.mockRestore();
  expect(results.map((result) => result.ok)).toEqual(results.map(() => false));
});
