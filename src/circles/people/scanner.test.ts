/*
 * Runs the scanner against mocked backend calls and a faked clock, to pin down when a code is
 * looked up, refused or passed on. The tests open a scanner, feed it text through `hold`, then
 * read its state and the mocks. How much time lies between two reports matters, since the scanner
 * weighs it against its two-second limit.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import type { CodeStanding, peekCode, requestConnection, RequestResult } from '@/rooms/people/connections';
import { createScanner } from './scanner';

const SITE = 'https://velmora.test';
const ADA = `${SITE}/c/ada4ever`;
const TOO_MANY = 'Too many tries.';

// The scanner's `Date.now()` follows the faked clock too, so advancing the timers is what puts a
// code out of view.
beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

function open({
  standing = 'new' as CodeStanding | null,
  request = { ok: true, result: 'requested' } as RequestResult,
}) {
  const calls = {
    peek: vi.fn<typeof peekCode>(async () =>
      standing ? { ok: true, owner: { name: 'Ada', tone: 'rose', standing } } : { ok: false, message: TOO_MANY },
    ),
    request: vi.fn<typeof requestConnection>(async () => request),
    refreshRooms: async () => {},
    join: vi.fn<(code: string) => void>(),
  };
  const scanner = createScanner(SITE, calls);
  /** Holds a text in front of the camera, which reports it four times a second. */
  async function hold(text: string, ms = 1000) {
    for (let passed = 0; passed < ms; passed += 250) {
      // Not awaited, as the camera waits for no answer; advancing the clock lets the mocked
      // promises settle before the next report.
      void scanner.seen(text);
      await vi.advanceTimersByTimeAsync(250);
    }
  }
  return { ...scanner, ...calls, hold };
}

it.each<[CodeStanding, object]>([
  ['new', { found: { code: 'ADA4EVER', owner: { name: 'Ada' } }, done: null, error: null }],
  ['asked_you', { found: { code: 'ADA4EVER' } }],
  ['you', { found: null, done: null, error: "That's your own code." }],
  ['connected', { found: null, done: "You're already connected with Ada." }],
  ['asked', { done: "You've already sent Ada a request. You can chat once they accept." }],
])('shows a code whose owner is "%s"', async (standing, shown) => {
  const { state, hold, peek } = open({ standing });
  await hold(ADA);
  expect(state.get()).toMatchObject(shown);
  // Four reports make one lookup. A found owner or a `done` line stops further reading; after an
  // error it is the unchanged text, seen again within two seconds, that isn't new.
  expect(peek).toHaveBeenCalledTimes(1);
});

it('leads on once with the code of a room, and refuses what is no code of the app', async () => {
  const { state, hold, join, peek } = open({});
  await hold('https://elsewhere.test/c/ada4ever');
  expect(state.get().error).toBe("That isn't a Velmora code.");
  await hold(`${SITE}/j/ab-c23d`);
  // A room's code sets neither `found` nor `done`, so only the check for unchanged text keeps the
  // other three reports from joining again.
  expect(join.mock.calls).toEqual([['ABC23D']]);
  expect([state.get().error, peek.mock.calls]).toEqual([null, []]);
});

it('asks about a refused code again only once it was out of view, or another one was read', async () => {
  const { state, hold, peek } = open({ standing: null });
  await hold(ADA, 10_000);
  expect([peek.mock.calls.length, state.get().error]).toEqual([1, TOO_MANY]);
  await vi.advanceTimersByTimeAsync(1000);
  await hold(ADA);
  expect(peek).toHaveBeenCalledTimes(1);
  await vi.advanceTimersByTimeAsync(2000);
  await hold(ADA);
  await hold(`${SITE}/c/noor234`);
  await hold(ADA);
  // The first hold reports last at 9.75 s and the second starts at 11 s, a gap of 1.25 s, so
  // nothing is asked. The third starts 2.25 s after the report before it and makes the second
  // lookup; the other code and the return to the first make four.
  expect(peek).toHaveBeenCalledTimes(4);
});

it('stays at the camera after "Not now", with the code still in view', async () => {
  const { state, hold, drop } = open({});
  await hold(ADA, 5000);
  // While a code is found, reports don't renew the time it was last seen. After 5 s it would count
  // as new, had `drop` not set that time afresh.
  drop();
  await hold(ADA);
  expect(state.get().found).toBeNull();
});

const refused = (why: 'busy' | 'error'): RequestResult => ({ ok: false, why, message: 'No.' });

it.each<[string, RequestResult, object]>([
  ['sent', { ok: true, result: 'requested' }, { found: null, done: 'Request sent. You can chat once they accept.' }],
  ['answered by it', { ok: true, result: 'connected' }, { found: null, done: 'You and Ada are connected.' }],
  ['refused', refused('busy'), { found: null, done: null, error: 'No.' }],
  ['lost on the way, to be tried again', refused('error'), { found: { code: 'ADA4EVER' }, error: 'No.' }],
])('tells of a request that was %s', async (_, request, shown) => {
  const { state, hold, ask, request: send } = open({ request });
  await hold(ADA);
  // The first call sets `asking` before it waits for anything, so the second returns without
  // sending.
  await Promise.all([ask(), ask()]);
  expect(send.mock.calls).toEqual([['ADA4EVER']]);
  expect(state.get()).toMatchObject({ ...shown, asking: false });
});
