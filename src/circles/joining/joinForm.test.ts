/*
 * Tests the join form without a screen or a server. The helper open builds a form on fake calls,
 * keeps each look-up pending until the test answers it, and lets the test announce that the phone
 * is online or that the rooms have changed. This way the tests choose the order in which answers
 * arrive, and can check that late ones are dropped, that failures are tried again and that an open
 * request is followed until it is settled. Look-ups happen only after start.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createListeners } from '@/listeners';
import type { AskAnswer, JoinPeek, PeekAnswer } from '../joinRequests';
import { config } from '@/platform/device/config';
import { createJoinForm, roomCodeOf } from './joinForm';

// The void matters: Vitest takes a function returned from beforeEach as a clean-up to call later,
// and the spy is itself a function.
beforeEach(() => void vi.spyOn(console, 'error').mockImplementation(() => {}));
afterEach(() => void vi.restoreAllMocks());

const consent = { place: true, glow: true, activity: true, battery: false };
/**
 * A timer fires only after the promise callbacks already queued, so the form has dealt with an
 * answer by the time this resolves.
 */
const settle = () => new Promise((done) => setTimeout(done));
/**
 * A successful look-up of a circle that the user may ask to join, with the given fields laid over
 * it.
 */
const peekOf = (peek: Partial<JoinPeek> = {}): PeekAnswer => ({
  ok: true,
  peek: { kind: 'circle', name: 'Family', tone: null, standing: 'new', requestId: null, circle: null, ...peek },
});
const requested: AskAnswer = { ok: true, outcome: 'requested', requestId: 'request' };

/** A form with this code. The test answers each look-up when it wants. */
function open(code: string, { ask = requested, withdraw = async () => true } = {}) {
  // In the order in which the form asked, so peeks[1] is the second look-up, whatever was answered
  // first.
  const peeks: { code: string; answer: (answer: PeekAnswer | Error) => Promise<unknown> }[] = [];
  const [online, rooms] = [createListeners(), createListeners()];
  const refreshRooms = vi.fn<() => Promise<void>>(async () => {});
  const form = createJoinForm(code, {
    peek: (asked) =>
      new Promise((resolve, reject) => {
        const answer = (given: PeekAnswer | Error) => {
          if (given instanceof Error) reject(given);
          else resolve(given);
          // Awaiting answer() therefore also waits for the form to take the answer in.
          return settle();
        };
        peeks.push({ code: asked, answer });
      }),
    ask: async () => ask,
    withdraw,
    refreshRooms,
    onRooms: rooms.add,
    // Never tells of a change; the tests use backOnline, which runs the same function in the form.
    onFrontChange: () => () => {},
    onBackOnline: online.add,
  });
  return {
    ...form,
    peeks,
    refreshRooms,
    backOnline: () => online.tell(),
    roomsChange: () => rooms.tell(),
    shown: form.state.get,
  };
}

// Other characters must go before the text is put in capitals, or ß would turn into SS and add two
// letters. Digits of other scripts don't count. In the third text the link wins: without it, the
// first six letters would give JOINUS.
it.each([
  ['ab1-2 cdefg', 'AB12CD'],
  ['ßab1٣２é', 'AB1'],
  [`Join us: ${config.siteOrigin}/j/AB1-2CD.`, 'AB12CD'],
  ['', ''],
])('reads the code of %j as %j', (text, code) => {
  expect(roomCodeOf(text)).toBe(code);
});

it('looks up a whole code once the user is ready, and shows the answer for the one that stands there', async () => {
  const form = open('ab12c');
  form.type('ab12cd');
  // A whole code stands there, but before start nothing is looked up.
  expect(form.peeks).toEqual([]);
  form.start();
  form.type('AB12C');
  form.type('AB12CE');
  // AB12C has five characters and is not looked up, but it does make the look-up of AB12CD
  // outdated.
  expect(form.peeks.map(({ code }) => code)).toEqual(['AB12CD', 'AB12CE']);
  await form.peeks[1]?.answer(peekOf({ name: 'Climbing' }));
  // The older look-up answers last and must not replace Climbing with Family.
  await form.peeks[0]?.answer(peekOf());
  expect(form.shown()).toMatchObject({ checking: false, peek: { name: 'Climbing' } });
});

it('shows only rooms that the user can ask to join, and an open request at once', async () => {
  const form = open('AB12CD');
  form.start();
  // A full room is turned into an error, and its peek is kept out of the state.
  await form.peeks[0]?.answer(peekOf({ kind: 'couple', standing: 'full' }));
  expect(form.shown()).toMatchObject({ peek: null, error: 'That couples room is full.' });
  form.type('AB12CE');
  // Typing clears the error at once, before the new code has been answered.
  expect(form.shown().error).toBeNull();
  await form.peeks[1]?.answer(peekOf({ standing: 'asked', requestId: 'request' }));
  expect(form.shown()).toMatchObject({ requestId: 'request', error: null });
});

it('looks a code up again when the phone is back online, after a look-up that failed', async () => {
  const form = open('AB12CD');
  form.start();
  await form.peeks[0]?.answer(new Error('no answer'));
  expect(form.shown().error).toBe("We couldn't check that code. Nothing was sent. Try again.");
  form.backOnline();
  await form.peeks[1]?.answer(peekOf());
  expect(form.shown()).toMatchObject({ error: null, peek: { name: 'Family' } });
  // The last look-up succeeded and no request is open, so being online again asks nothing and the
  // count stays at two.
  form.backOnline();
  expect(form.peeks).toHaveLength(2);
});

it.each<[string, AskAnswer, object]>([
  ['waits', requested, { requestId: 'request' }],
  ['are in', { ok: true, outcome: 'already', circle: 'room' }, { peek: { standing: 'already', circle: 'room' } }],
  ['are refused', { ok: false, why: 'busy' }, { peek: null, error: expect.stringContaining('Too many tries') }],
])('lets people ask, who then %s', async (_, answer, shown) => {
  const form = open('AB12CD', { ask: answer });
  form.start();
  await form.peeks[0]?.answer(peekOf());
  const asking = form.ask(consent);
  // Typing is ignored while the request runs, so the code is still AB12CD at the end. Otherwise
  // the outcome would be shown beside a code it doesn't belong to.
  form.type('AB12CE'); // the answer is for the code that was there
  await asking;
  expect(form.shown()).toMatchObject({ code: 'AB12CD', running: null, ...shown });
});

it('empties the form when the request is taken back, and keeps it when that fails', async () => {
  // The first call fails and the later ones succeed, so one form goes through both outcomes.
  const withdraw = vi.fn<() => Promise<boolean>>(async () => true).mockRejectedValueOnce(new Error('no answer'));
  const form = open('AB12CD', { withdraw });
  form.start();
  await form.peeks[0]?.answer(peekOf({ standing: 'asked', requestId: 'request' }));
  await form.withdraw();
  const error = "That didn't go through. Your request is still there. Try again.";
  expect(form.shown()).toMatchObject({ requestId: 'request', error });
  await form.withdraw();
  expect(form.shown()).toMatchObject({ code: '', peek: null, requestId: null, withdrawn: true, error: null });
});

it.each([
  ['shows the room', peekOf({ standing: 'already', circle: 'room' }), true],
  ['is done when the code has lapsed', { ok: false, why: 'unknown', message: 'no such code' } as const, false],
])('%s after a request was accepted that the user takes back', async (_, found, isShown) => {
  // False stands for a request that could not be taken back, which makes the form refresh the
  // rooms and look the code up again.
  const form = open('AB12CD', { withdraw: async () => false });
  form.start();
  await form.peeks[0]?.answer(peekOf({ standing: 'asked', requestId: 'request' }));
  const withdrawing = form.withdraw();
  // The withdrawal can't be awaited yet: it hangs on the second look-up, which is made during this
  // pause and answered below.
  await settle();
  expect(form.refreshRooms).toHaveBeenCalled();
  await form.peeks[1]?.answer(found);
  // True when the look-up shows the room as the user's own, false when the code no longer tells
  // where they were let in.
  expect(await withdrawing).toBe(isShown);
  expect(form.shown().withdrawn).toBe(false);
});

it('waits with an open request until the user is let in, without a change of the page before', async () => {
  const form = open('AB12CD');
  form.start();
  form.roomsChange(); // nothing is open yet
  await form.peeks[0]?.answer(peekOf({ standing: 'asked', requestId: 'request' }));
  const waiting = form.shown();
  // Neither a failed look-up nor one that still says 'asked' may touch the page.
  for (const answer of [new Error('no answer'), peekOf({ standing: 'asked', requestId: 'request' })]) {
    form.roomsChange();
    await form.peeks.at(-1)?.answer(answer);
    // Compared by identity: each change makes a new state object, so the same one means that
    // nothing was set.
    expect(form.shown()).toBe(waiting);
  }
  form.roomsChange();
  await form.peeks.at(-1)?.answer(peekOf({ standing: 'already', circle: 'room' }));
  expect(form.shown()).toEqual({ ...waiting, letInto: 'room' });
  // One look-up from start, two in the loop and one that let the user in. The early change of
  // rooms added none, as no request was open.
  expect(form.peeks).toHaveLength(4);
});

it('lets a refused user ask again when they come back', async () => {
  const form = open('AB12CD');
  form.start();
  await form.peeks[0]?.answer(peekOf({ standing: 'asked', requestId: 'request' }));
  form.backOnline();
  // The standing is 'new' again, so the request is dropped while the code and the room stay, ready
  // for another try.
  await form.peeks[1]?.answer(peekOf());
  expect(form.shown()).toMatchObject({ code: 'AB12CD', peek: { standing: 'new' }, requestId: null, error: null });
});

it('is done with nothing once the user has left', async () => {
  // Replaced by the promise's resolver as soon as the form calls withdraw.
  let answer = (_isWithdrawn: boolean) => {};
  const form = open('AB12CD', { withdraw: () => new Promise<boolean>((resolve) => (answer = resolve)) });
  const leave = form.start();
  await form.peeks[0]?.answer(peekOf({ standing: 'asked', requestId: 'request' }));
  const withdrawing = form.withdraw();
  // Leaving stops look-ups, so the false below leads to no second peek, and the withdrawal ends
  // with true instead of reporting a lost room.
  leave();
  answer(false);
  expect(await withdrawing).toBe(true);
});
