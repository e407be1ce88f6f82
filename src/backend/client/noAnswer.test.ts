/*
 * Checks how calls end when the backend doesn't answer, can't be reached or won't refresh a
 * session. `start` loads the client modules anew for one url, and `signIn` and `hasSession` go
 * straight to the storage entry that holds the session. The first test talks to a local server
 * that never finishes a response. The others replace `fetch`, before `start`, and tell refreshes
 * from other requests where that matters.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { WebSocket } from 'ws';
import { humanError } from './humanError';

const OFFLINE = /^You're offline\./;

async function start(url: string) {
  // Gives each test its own copy of the modules, so no url or session state carries over from the
  // one before.
  vi.resetModules();
  vi.stubGlobal('WebSocket', WebSocket); // Node.js 20 has none
  vi.stubEnv('APP_MANIFEST', JSON.stringify({ extra: { supabaseUrl: url, supabaseAnonKey: 'anon' } }));
  const { storage } = await import('@/platform/storage');
  const session = { access_token: 'old', refresh_token: 'r1', user: { id: 'ada' } };
  // Follows the default name in supabase-js: a server at localhost gives sb-localhost-auth-token.
  const name = `sb-${new URL(url).hostname.split('.')[0]}-auth-token`;
  return {
    ...(await import('./supabase')),
    ...(await import('./ask')),
    /** Leaves somebody signed in whose token ends in so many seconds. */
    signIn: (seconds: number) =>
      storage.write(name, JSON.stringify({ ...session, expires_at: Math.floor(Date.now() / 1_000) + seconds })),
    // Looks only at whether the entry exists, so a session whose token has run out counts too.
    hasSession: async () => (await storage.read(name)) !== null,
  };
}

beforeEach(() => void vi.spyOn(console, 'error').mockReturnValue());
afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

it('gives up on an answer that never comes, and on one that stops halfway', async () => {
  const server = createServer((request, response) => {
    // Headers and two characters of JSON are sent and nothing more, which leaves the reader
    // waiting inside the body.
    if (request.url?.includes('half')) response.writeHead(200, { 'content-type': 'application/json' }).write('[{');
  });
  await new Promise<void>((listening) => server.listen(0, listening));
  const app = await start(`http://localhost:${(server.address() as AddressInfo).port}`);
  // Keeps the real function for the mock to call. Dividing by 200 turns a limit of 20,000 ms into
  // 100 ms.
  const clock = AbortSignal.timeout.bind(AbortSignal);
  vi.spyOn(AbortSignal, 'timeout').mockImplementation((ms) => clock(ms / 200));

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
  // Success is turned into text as well, so a call that did not fail can't match OFFLINE
  // unnoticed.
  const sentences = calls.map((call) => call.then(String, (error) => humanError(error, String(error))));
  expect(await Promise.all(sentences)).toEqual(calls.map(() => expect.stringMatching(OFFLINE)));
  // Cuts the connections that the unanswered requests keep open, for which `close` would wait.
  server.closeAllConnections();
  server.close();
});

it('fails at once when the session can be refreshed no more than anything else, and goes on when it can', async () => {
  let answer: () => Response = () => {
    throw new TypeError('fetch failed: Unable to resolve host');
  };
  const callers: (string | null)[] = [];
  vi.stubGlobal('fetch', async (address: string, init: RequestInit) => {
    // A refresh gets whatever `answer` gives at that moment, which lets the test change the
    // service's mind between reads.
    if (address.includes('/token')) return answer();
    callers.push(new Headers(init.headers).get('authorization'));
    return Response.json([]);
  });
  const app = await start('http://backend.invalid');
  // The token ended an hour ago, so no read may go out before a refresh has succeeded.
  await app.signIn(-3_600);
  const read = () => app.ask(app.supabase.from('memberships').select('id'));

  const started = Date.now();
  const both = await Promise.allSettled([read(), read()]);
  // Fails if the refresh is repeated with growing pauses, as the library does by itself.
  expect(Date.now() - started).toBeLessThan(1_000);
  for (const result of both) expect(humanError(result.status === 'rejected' && result.reason, '')).toMatch(OFFLINE);
  // Both are told by status alone: 429 is on the list of busy ones, and 503 is at least 500.
  for (const status of [429, 503]) {
    answer = () => Response.json({ code: 'over_request_rate_limit' }, { status });
    await expect(read()).rejects.toThrow(`Not refreshed: ${status}`);
  }
  // A rejection keeps “not now” apart from “signed out”, which would be a null session.
  await expect(app.supabase.auth.getSession()).rejects.toThrow('Not refreshed: 503');
  expect(await app.hasSession()).toBe(true);
  expect(callers).toEqual([]); // nobody went as a stranger

  answer = () => Response.json({ access_token: 'new', refresh_token: 'r2', expires_in: 3_600, user: { id: 'ada' } });
  await read();
  expect(callers).toEqual(['Bearer new']);

  // Overwrites the renewed session with the old token and a minute to go, to show that a failed
  // refresh doesn't block a token that still holds.
  await app.signIn(60);
  answer = () => Response.error();
  await read();
  expect(callers.at(-1)).toBe('Bearer old'); // for as long as it lasts
  // Ends the library's refresh timer, so that it can't call the `fetch` of a later test.
  await app.supabase.auth.stopAutoRefresh();
});

it('is signed out when the service refuses to refresh the session', async () => {
  vi.stubGlobal('fetch', async () => Response.json({ code: 'refresh_token_not_found' }, { status: 400 }));
  const app = await start('http://backend.invalid');
  await app.signIn(-3_600);
  expect((await app.supabase.auth.getSession()).data.session).toBeNull();
  expect(await app.hasSession()).toBe(false);
  await app.supabase.auth.stopAutoRefresh();
});
