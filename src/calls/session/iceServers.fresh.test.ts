/*
 * Checks how long fetched relay credentials are used and when they are dropped. The backend call
 * and the config are mocked, and fake timers move the clock. The module under test keeps its
 * relays between tests, so each test begins by forgetting them.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';

const invoke = vi.hoisted(() => vi.fn<() => Promise<unknown>>());
vi.mock('@/backend/client/supabase', () => ({ supabase: { functions: { invoke } } }));
vi.mock('@/platform/device/config', () => ({
  config: { stunUrls: ['stun:a'], relayDomain: 'a', turnUrls: [], turnUsername: null, turnPassword: null },
}));
/**
 * Imported only after the mocks are set up, as the module takes in the client and the config when
 * it loads.
 */
const { forgetRelays, iceServers, prefetchRelays } = await import('./iceServers');

const relay = { urls: ['turn:b'], username: 'u', credential: 'p' };
const answer = (seconds: number) => ({ data: { iceServers: [relay], expiresAt: Date.now() / 1000 + seconds } });
/**
 * One entry is the STUN server of the config, the other the fetched relay.
 */
const hasRelay = () => iceServers().length === 2;

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockReturnValue();
  forgetRelays();
  invoke.mockReset();
});
afterEach(() => void vi.useRealTimers());

it('asks for credentials before the last hour of those it has, and uses none that have run out', async () => {
  // One second more than the hour that has to be left, so the second call asks for nothing.
  invoke.mockImplementation(async () => answer(3_601));
  await prefetchRelays();
  await prefetchRelays();
  expect([invoke.mock.calls.length, iceServers()]).toEqual([1, [{ urls: ['stun:a'] }, relay]]);

  // Now 3,600 seconds are left, which is no longer more than an hour. The new request fails, and
  // the old relay stays in use.
  vi.advanceTimersByTime(1_000);
  invoke.mockResolvedValue({ error: new Error('down') });
  await prefetchRelays();
  expect([invoke.mock.calls.length, hasRelay()]).toEqual([2, true]);
  vi.advanceTimersByTime(3_600_000);
  expect(hasRelay()).toBe(false);
});

it('keeps nothing of one person for the next, also what was still on its way', async () => {
  let arrive = (_answer: unknown) => {};
  invoke.mockReturnValue(new Promise((resolve) => (arrive = resolve)));
  const asked = prefetchRelays();
  // Comes between the question and its answer, so the answer belongs to the person before and is
  // dropped.
  forgetRelays();
  arrive(answer(43_200));
  await asked;
  expect(hasRelay()).toBe(false);
});

it.each([null, {}, { iceServers: 'x' }, { iceServers: [{}, { urls: 7 }, null] }, { iceServers: [{ urls: 'stun:c' }] }])(
  'takes no relay from %j',
  async (data) => {
    invoke.mockResolvedValue({ data });
    await prefetchRelays();
    expect(hasRelay()).toBe(false);
  },
);
