/*
 * Tests the signing of private file addresses against a locally started backend, with one account
 * that has two stored files. The stubbed `fetch` notes the paths of each signing request and hands
 * it to `answer` when a test has set one, so a test can count requests, make them fail or hold
 * them back. Owner and request list are reset before each test, clock and `answer` after it.
 */
import { afterAll, afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { arrive, type Person } from '@/testing/people';
import { type Backend, startBackend } from '../../../local/backend';

const modules = async () => ({ ...(await import('./signedAddresses')), ...(await import('@/backend/data/owner')) });

let backend: Backend;
let ada: Person<typeof modules>;

/** What was asked to be signed, a list a request. `answer` stands in for the backend's own answer. */
const requests: string[][] = [];
let answer: ((real: () => Promise<Response>) => Promise<Response>) | null = null;

beforeAll(async () => {
  backend = await startBackend();
  const { fetch } = globalThis;
  vi.stubGlobal('fetch', async (...[to, init]: Parameters<typeof fetch>) => {
    // A signed address has the same part in its path, so the method tells asking for a signature
    // from fetching the file. Uploads are POSTs too, but go to another path.
    if (init?.method !== 'POST' || !String(to).includes('/object/sign/')) return fetch(to, init);
    requests.push(JSON.parse(String(init?.body)).paths);
    return answer ? answer(() => fetch(to, init)) : fetch(to, init);
  });
  ada = await arrive(backend, 'Ada', modules);
  for (const name of ['one', 'two']) {
    const { error } = await ada.supabase.storage
      .from('avatars')
      .upload(pathOf(name), 'x', { contentType: 'image/png' });
    if (error) throw error;
  }
});
afterAll(async () => {
  await ada.leave();
  vi.unstubAllGlobals();
  await backend.close();
});

const pathOf = (name: string) => `${ada.id}/${name}.png`;
const sign = (name: string, options?: { fresh?: boolean }) => ada.signMedia('avatars', pathOf(name), options);

beforeEach(() => {
  // Going by way of nobody empties the account's store, so no test finds an address that an
  // earlier one was given.
  ada.setOwner(null);
  ada.setOwner(ada.id);
  requests.length = 0;
});
afterEach(() => {
  answer = null;
  vi.useRealTimers();
});

it('asks once for whatever a screen shows at once, and tells what is not there from what is', async () => {
  // All four calls run before the batch's microtask sends anything. The second "one" finds the
  // first under way, which leaves three paths for one request.
  const [one, two, none, again] = await Promise.all(['one', 'two', 'none', 'one'].map((name) => sign(name)));
  expect(requests).toEqual([['one', 'two', 'none'].map(pathOf)]);
  expect([none, again]).toEqual(['refused', one]);
  for (const found of [one, two]) {
    expect(typeof found === 'object' && (await fetch(found.url)).ok).toBe(true);
  }
  expect(await ada.signedUrl('avatars', pathOf('none'))).toBeNull();
});

it('uses an address for 55 minutes, or until a fresh one is asked for or the clock is set back', async () => {
  // Only the date is faked: real requests still need working timers.
  vi.useFakeTimers({ toFake: ['Date'] });
  const first = await sign('one');
  vi.advanceTimersByTime(54 * 60_000);
  expect(await sign('one')).toBe(first);
  expect(requests).toHaveLength(1);
  // Now exactly 55 minutes have passed: nothing is left, and an address needs more than 0 ms to be
  // used.
  vi.advanceTimersByTime(60_000);
  await sign('one');
  expect(requests).toHaveLength(2);
  await sign('one', { fresh: true });
  expect(requests).toHaveLength(3);
  // An hour back leaves 115 minutes on the address, more than the 55 it can ever have, so it is
  // not used.
  vi.setSystemTime(Date.now() - 3_600_000);
  await sign('one');
  expect(requests).toHaveLength(4);
});

it.each<[string, () => Promise<Response>]>([
  ['a refusal of everything', async () => Response.json({ statusCode: '403', message: 'no' }, { status: 400 })],
  ['too many requests', async () => Response.json({ message: 'slow down' }, { status: 429 })],
  ['a fault of the backend', async () => Response.json({ message: 'sorry' }, { status: 500 })],
  ['no network', () => Promise.reject(new TypeError('fetch failed'))],
])('says nothing about a file after %s, and asks again the next time', async (_, failing) => {
  answer = failing;
  expect(await sign('one')).toBe('failed');
  answer = null;
  expect(await sign('one')).toHaveProperty('url');
});

it('leaves the next account nothing, not even by an answer that comes after the sign-out', async () => {
  await sign('one');
  let arriveLate = () => {};
  const signedOut = new Promise<void>((resolve) => (arriveLate = resolve));
  answer = async (real) => {
    const late = await real();
    await signedOut;
    return late;
  };
  const underWay = sign('two');
  // The request must be under way before the owner changes, or there would be no late answer to
  // test.
  await vi.waitFor(() => expect(requests).toHaveLength(2));
  ada.setOwner('noor');
  answer = null;
  expect(ada.heldAddress('avatars', pathOf('one'))).toBeNull();
  const next = sign('two'); // asks for itself, in place of waiting for the other's answer
  arriveLate();
  // The backend did sign it, but the store it was asked from is no longer the current one.
  expect(await underWay).toBe('failed');
  expect(await next).toHaveProperty('url');
  expect(requests).toHaveLength(3);
});
