/*
 * Feeds made-up backend answers to `travelTimes` and checks what it makes of them, then how legs
 * are worded and ordered. One mocked `invoke` stands in for the Supabase client, and each queued
 * answer is used up by one call.
 */
import { expect, it, vi } from 'vitest';
import { legLine, orderedLegs, type TravelLeg, travelTimes } from './travelTimes';

/**
 * Vitest moves `vi.mock` above the imports, so the mock that its factory uses has to be hoisted
 * too.
 */
const invoke = vi.hoisted(() => vi.fn<() => Promise<unknown>>());
vi.mock('@/backend/client/supabase', () => ({ supabase: { functions: { invoke } } }));

const leg = (mode: string) => ({ mode, metres: 900, seconds: 700 });
const asOf = '2026-05-01T12:00:00+00:00';

it.each([
  [
    { legs: [leg('walking'), leg('transit')], asOf },
    { ok: true, legs: [leg('walking')], asOf },
  ],
  [{ legs: [leg('walking')] }, { ok: false, problem: 'no_route' }],
  [
    { legs: [], asOf },
    { ok: false, problem: 'no_route' },
  ],
  [null, { ok: false, problem: 'no_route' }],
])('reads the answer %o', async (data, result) => {
  invoke.mockResolvedValueOnce({ data, error: null });
  expect(await travelTimes('home', 'noor')).toEqual(result);
});

it('never fails, and gives no reason where the backend gave none', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  invoke.mockResolvedValueOnce({ data: null, error: new Error('no answer') });
  // This body is not JSON, so reading it rejects; that is caught and leaves no problem to name.
  invoke.mockResolvedValueOnce({ data: null, error: { context: new Response('<html>') } });
  invoke.mockRejectedValueOnce(new Error('broken'));
  for (const _ of [1, 2, 3]) expect(await travelTimes('home', 'noor')).toEqual({ ok: false, problem: null });
});

// Minutes are rounded before hours are split off: 3,569 s is 59.48 and stays 59 min, while 3,570 s
// is 59.5 and becomes 1 h.
it.each([
  [0, '1 min', 4, '10 m'],
  [89, '1 min', 994, '990 m'],
  [3_569, '59 min', 996, '1000 m'],
  [3_570, '1 h', 1_049, '1.0 km'],
  [5_430, '1 h 31 min', 123_400, '123 km'],
])('a leg of %s s takes %s, and one of %s m is %s long', (seconds, time, metres, distance) => {
  expect(legLine({ mode: 'walking', metres, seconds })).toEqual({ mode: 'Walking', time, distance });
});

it('shows the slow ways first', () => {
  const legs = ['driving', 'walking', 'cycling', 'running'].map(leg) as TravelLeg[];
  expect(orderedLegs(legs).map(({ mode }) => mode)).toEqual(['walking', 'running', 'cycling', 'driving']);
});
