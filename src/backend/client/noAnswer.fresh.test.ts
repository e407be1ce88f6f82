/*
 * Runs the client modules against a backend that is silent, refuses or can't be reached, and
 * checks how each call ends and what becomes of the stored session. A test first replaces `fetch`
 * or opens a server, then calls `start`, which loads the modules anew for one url. Where somebody
 * has to be signed in, `signIn` writes a session straight into storage, with no request. Reads
 * then go through `ask`, and `errorKind` or `humanError` says what their errors mean to the app.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { resolve } from 'node:path';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { WebSocket } from 'ws';
import { errorKind, humanError } from './humanError';

const OFFLINE = /^You're offline\./;

async function start(url: string) {
  // Without the reset a later test would get the modules of an earlier one, with its url and its
  // session state. The stubs stand before the imports so that they are in place while the modules
  // load.
  vi.resetModules();
  vi.stubGlobal('WebSocket', WebSocket); // Node.js 20 has none
  vi.stubEnv('APP_MANIFEST', JSON.stringify({ extra: { supabaseUrl: url, supabaseAnonKey: 'anon' } }));
  const { storage } = await import('@/platform/kept/storage');
  const session = { access_token: 'old', refresh_token: 'r1', user: { id: 'ada' } };
  const name = `sb-${new URL(url).hostname.split('.')[0]}-auth-token`;
  return {
    ...(await import('./supabase')),
    ...(await import('./ask')),
    /** Leaves somebody signed in whose token ends in so many seconds. */
    signIn: (seconds: number) =>
      storage.write(name, JSON.stringify({ ...session, expires_at: Math.floor(Date.now() / 1_000) + seconds })),
  };
}

beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue());
afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

it('gives up on an answer that never comes, and on one that stops halfway', async () => {
  // No response is ever ended. The column name `half` ends up in the url, and that request gets
  // its headers and the start of a JSON list, so there it is the body that never comes.
  const server = createServer((request, response) => {
    if (request.url?.includes('half')) response.writeHead(200, { 'content-type': 'application/json' }).write('[{');
  });
  // Port 0 lets the system choose a free one, which is known only once the server listens.
  await new Promise<void>((listening) => server.listen(0, listening));
  const app = await start(`http://localhost:${(server.address() as AddressInfo).port}`);
  // Bound before the spy takes its place, or the mock would call itself. Real timers still run,
  // 200 times as fast: 10,000 ms become 50 ms.
  const clock = AbortSignal.timeout.bind(AbortSignal);
  vi.spyOn(AbortSignal, 'timeout').mockImplementation((ms) => clock(ms / 200));

  // Functions, storage and auth resolve with an `error` where `ask` rejects. Turning that into a
  // rejection lets all five go through the same check.
  const calls = [
    app.ask(app.supabase.from('memberships').select('id')),
    app.ask(app.supabase.from('memberships').select('half')),
    app.supabase.functions.invoke('ring').then(({ error }) => Promise.reject(error)),
    app.supabase.storage
      .from('media')
      .createSignedUrl('a', 60)
      .then(({ error }) => Promise.reject(error)),
    app.supabase.auth.signInWithOtp({ email: 'ada@velmora.test' }).then(({ error }) => Promise.reject(error)),
  ];
  // A call that succeeds becomes a string too, and so does an error that `humanError` has no
  // sentence for. Neither matches OFFLINE, so both fail the test.
  const sentences = calls.map((call) => call.then(String, (error) => humanError(error, String(error))));
  expect(await Promise.all(sentences)).toEqual(calls.map(() => expect.stringMatching(OFFLINE)));
  // The unanswered requests still hold their connections, and `close` alone would wait for them.
  server.closeAllConnections();
  server.close();
});

it('fails at once when the session can be refreshed no more than anything else, and goes on when it can', async () => {
  let answer: () => Response = () => {
    throw new TypeError('fetch failed: Unable to resolve host');
  };
  const callers: (string | null)[] = [];
  vi.stubGlobal('fetch', async (address: string, init: RequestInit) => {
    // Refreshes are answered before anything is noted, so `callers` holds the authorization of the
    // reads alone.
    if (address.includes('/token')) return answer();
    callers.push(new Headers(init.headers).get('authorization'));
    return Response.json([]);
  });
  const app = await start('http://backend.invalid');
  await app.signIn(-3_600);
  const read = () => app.ask(app.supabase.from('memberships').select('id'));

  const started = Date.now();
  const both = await Promise.allSettled([read(), read()]);
  expect(Date.now() - started).toBeLessThan(1_000);
  for (const result of both) expect(humanError(result.status === 'rejected' && result.reason, '')).toMatch(OFFLINE);
  const restricted = 'Service for this project is restricted';
  // A 402 is not among the busy statuses, so the library reads its body. The error gets no code,
  // which means that the session has not ended, and its message is kept. The other three are
  // caught by status before the body matters, code or not.
  for (const [status, body, words] of [
    [402, { message: restricted }, restricted],
    [409, { error_code: 'conflict' }, 'Not refreshed: 409'],
    [429, { error_code: 'over_request_rate_limit' }, 'Not refreshed: 429'],
    [503, {}, 'Not refreshed: 503'],
  ] as const) {
    // Builds a new response for each request, because a body can be read only once.
    answer = () => Response.json(body, { status });
    await expect(read()).rejects.toThrow(words);
  }
  // The last answer, 503, still stands. `getSession` has to reject here: a null session would mean
  // that nobody is signed in.
  await expect(app.supabase.auth.getSession()).rejects.toThrow('Not refreshed: 503');
  expect((await app.storedSession())?.user.id).toBe('ada');
  expect(callers).toEqual([]); // nobody went as a stranger

  answer = () => Response.json({ access_token: 'new', refresh_token: 'r2', expires_in: 3_600, user: { id: 'ada' } });
  await read();
  expect(callers).toEqual(['Bearer new']);

  // Puts the old token back with a minute left. A refresh that fails must not stop a read that
  // this token can still carry.
  await app.signIn(60);
  answer = () => Response.error();
  await read();
  expect(callers.at(-1)).toBe('Bearer old'); // for as long as it lasts
  // Stops the library's refresh timer, which would otherwise run on into the next test.
  await app.supabase.auth.stopAutoRefresh();
});

it('renews a token that the backend refuses, whatever the phone’s clock says, once for all who asked with it', async () => {
  let renewals = 0;
  vi.stubGlobal('fetch', async (address: string, init: RequestInit) => {
    if (!address.includes('/token')) {
      // Every token but the renewed one is refused, whatever end it claims.
      const isNew = new Headers(init.headers).get('authorization') === 'Bearer new';
      return isNew ? Response.json([]) : Response.json({ code: 'PGRST303', message: 'JWT expired' }, { status: 401 });
    }
    renewals++;
    return Response.json({ access_token: 'new', refresh_token: 'r2', expires_in: 3_600, user: { id: 'ada' } });
  });
  const app = await start('http://backend.invalid');
  // Ten hours are left by the phone's clock, so only the refusal can be the reason to renew.
  await app.signIn(36_000);
  const read = () => app.ask(app.supabase.from('memberships').select('id'));
  const refused = await Promise.allSettled([read(), read(), read()]);
  expect(refused.map((each) => each.status === 'rejected' && errorKind(each.reason))).toEqual(Array(3).fill('session'));
  // The refused reads are not repeated for their callers. The renewal goes on behind them, so a
  // later read is tried until it succeeds.
  await vi.waitFor(async () => expect(await read()).toEqual([]));
  expect(renewals).toBe(1);
  await app.supabase.auth.stopAutoRefresh();
});

it('renews a token once on a phone whose clock is an hour fast', async () => {
  const realNow = Date.now();
  let renewals = 0;
  vi.stubGlobal('fetch', async (address: string) => {
    if (!address.includes('/token')) return Response.json([]);
    renewals++;
    // The new token ends at the real time plus 3,600 s, which is exactly what the fast clock shows
    // already. Judged by `expires_at` alone it would have run out on arrival, and each of the
    // three reads would renew it again.
    const ends = { expires_in: 3_600, expires_at: Math.floor(realNow / 1_000) + 3_600 };
    return Response.json({ access_token: 'new', refresh_token: 'r2', ...ends, user: { id: 'ada' } });
  });
  const app = await start('http://backend.invalid');
  vi.spyOn(Date, 'now').mockReturnValue(realNow + 3_600_000);
  // `signIn` counts from the mocked clock, so this token ended a minute ago as the phone sees it.
  await app.signIn(-60);
  for (let read = 0; read < 3; read++) await app.ask(app.supabase.from('memberships').select('id'));
  expect(renewals).toBe(1);
  await app.supabase.auth.stopAutoRefresh();
});

it('ends a session that the backend no longer takes, and none that it is only too busy to renew', async () => {
  let answer = Response.json({}, { status: 503 });
  // The same response serves several refreshes, so each gets a clone with an unread body.
  vi.stubGlobal('fetch', async (address: string) =>
    address.includes('/token')
      ? answer.clone()
      : Response.json({ code: 'PT401', message: 'not signed in' }, { status: 401 }),
  );
  const app = await start('http://backend.invalid');
  await app.signIn(3_600);
  const read = () => app.ask(app.supabase.from('memberships').select('id')).catch(errorKind);
  expect(await read()).toBe('session');
  // The read has failed already while its renewal may still be under way. The wait lets the 503
  // arrive before the session is looked for.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect((await app.storedSession())?.user.id).toBe('ada');
  // This refusal carries a code, which marks it as the auth service's own word that the session is
  // over.
  answer = Response.json({ error_code: 'session_not_found', msg: 'No Valid Session Found' }, { status: 400 });
  await read();
  await vi.waitFor(async () => expect(await app.storedSession()).toBeNull());
  await app.supabase.auth.stopAutoRefresh();
});

/** Everything in the app that asks the backend, also what comes later. */
const asking = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .filter((name) => name.endsWith('.ts') && !/\.(test|fake)\.ts$/.test(name))
  .map((name) => resolve('src', name))
  .filter((path) => /from '(@\/backend\/client|\.)\/ask'/.test(readFileSync(path, 'utf8')));
/** Of the others, null says that it can't be told. */
const READS =
  /^(?!readLast|readReceiptsOn|readUntilDone)(read|list|my|room|blocked|common|peek|isWatching|watchersOf)(?![a-z])|SeenCount$/;
const ID = '5b1f4f7e-6b1f-4f7e-9c2d-1a2b3c4d5e6f';
/**
 * Arguments for reads that can't take the usual pair of an id and a list of ids, by the name of
 * the export.
 */
const ODD: Record<string, unknown[]> = {
  readPhotoPaths: [[ID]],
  readEvents: [ID, new Date()],
  readAllEvents: [ID, new Date()],
  listOlderMessages: [ID, { at: '2026-01-01T00:00:00Z', id: ID }],
};

it.each([
  ['a token that still holds', 3_600],
  ['one that has run out', -3_600],
])('lets every read fail without a network, with %s: no answer is not “nothing there”', async (_token, seconds) => {
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('fetch failed')));
  const app = await start('http://backend.invalid');
  await app.signIn(seconds);
  // Imported after `start`, so that these modules share the client that `signIn` has prepared.
  const parts = await Promise.all(asking.map((path) => import(path) as Promise<object>));
  const reads = parts.flatMap((part) => Object.entries(part)).filter(([name]) => READS.test(name));
  // The async wrapper turns an error thrown at once into a rejection. An answer is wrapped in an
  // object, so it can't pass for a kind of error.
  const endOf = async ([name, read]: [string, unknown]) => {
    const ask = async () => (read as (...asked: unknown[]) => unknown)(...(ODD[name] ?? [ID, [ID]]));
    return [name, await ask().then((answer) => ({ answer }), errorKind)];
  };
  const ends = await Promise.all(reads.map(endOf));
  // Keeps the offenders with their names, so a failure shows which read took no network for an
  // answer.
  expect(ends.filter(([, end]) => end !== 'offline')).toEqual([]);
  // If the file search or the pattern found nothing, the check above would pass without having
  // tested a read.
  expect(ends.length).toBeGreaterThan(30);
});

it.each([
  [400, 'refresh_token_not_found'],
  [403, 'user_banned'],
])('is signed out when the service refuses to refresh the session, with %s', async (status, error_code) => {
  vi.stubGlobal('fetch', async () => Response.json({ error_code }, { status }));
  const app = await start('http://backend.invalid');
  await app.signIn(-3_600);
  // Resolves with null where a busy service makes it reject: here the code says that the session
  // has ended.
  expect((await app.supabase.auth.getSession()).data.session).toBeNull();
  expect(await app.storedSession()).toBeNull();
  await app.supabase.auth.stopAutoRefresh();
});
