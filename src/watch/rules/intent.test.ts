/*
 * Checks how phones agree on one intent: which events replace it, where it puts the room by now,
 * and who repeats it. User ids are compared as text, so "z" outranks "m" and "m" outranks "a". The
 * clock is passed in, and no test waits for real time.
 */
import { expect, it } from 'vitest';
import { adopt, decide, type IntentEvent, positionNow, restIntent, shouldTakeOver, shouldTick } from './intent';

const NOW = 50_000;
const intent = { playing: true, at: 100, v: 3, by: 'm', stampMs: 10_000 };
const paused = { ...intent, playing: false };
const tick = { kind: 'tick', at: 120, playing: true, v: 3, name: '' } as const;

// A result that plays gets 0.25 s added for the way, so 120 becomes 120.25; a paused one keeps its
// place. An event without a version counts as one above the current 3.
it.each<[string, typeof intent, object, object | null]>([
  ['the word of whoever has decided', intent, { ...tick, by: 'm' }, { at: 120.25, v: 3, by: 'm', stampMs: NOW }],
  ['no tick of the same version by a lesser user', intent, { ...tick, by: 'a' }, null],
  ['a tick of the same version by a greater one', intent, { ...tick, by: 'z' }, { v: 3, by: 'z' }],
  ['a tick of a paused room', intent, { ...tick, playing: false, by: 'm' }, { playing: false, at: 120 }],
  ['a skip while playing', intent, { kind: 'seek', at: 50, v: 4, by: 'a' }, { playing: true, at: 50.25 }],
  ['a skip while paused', paused, { kind: 'seek', at: 50, v: 4, by: 'a' }, { playing: false, at: 50 }],
  ['a film, paused', intent, { kind: 'load', at: 30, v: 9, by: 'a' }, { playing: false, at: 30, v: 9 }],
  ['an event without a version', intent, { kind: 'pause', at: 5, by: 'a' }, { v: 4, by: 'a' }],
  ['no event twice', paused, { kind: 'pause', at: 100, v: 3, by: 'm' }, null],
])('takes %s', (_, current, event, next) => {
  const adopted = adopt(current, { name: '', ...event } as IntentEvent, NOW);
  // The arrays let a null result go through the same matcher as an object, and a row names only
  // the fields it is about.
  expect([adopted]).toMatchObject([next]);
});

it('ends both phones on the decision of the greater user, when two decide at once', () => {
  const over = { ...intent, v: 4 };
  // Both decide over version 4 and so arrive at 5, which leaves the user id to settle it.
  const [k, p] = ['k7', 'p3'].map((by) => decide(over, by, false, 10, NOW));
  const heard = (of: typeof k) => ({ kind: 'pause', name: '', ...of }) as IntentEvent;
  expect(k && adopt(k, heard(p), NOW)).toMatchObject({ v: 5, by: 'p3' });
  expect(p && adopt(p, heard(k), NOW)).toBeNull();
});

it('tells where a room is by now', () => {
  expect(positionNow(intent, 14_000)).toBe(104);
  expect(positionNow(intent, 9_000)).toBe(100); // the phone's clock was set back
  expect(positionNow(paused, 14_000)).toBe(100);
  // A stamp of 0 means that there is no moment to count from, so the position stays put even while
  // playing.
  expect(positionNow({ ...restIntent(7), playing: true }, NOW)).toBe(7);
});

it('lets one phone tick, and the next in line when that has fallen silent', () => {
  expect([1_999, 2_000].map((ms) => shouldTick(intent, 'm', true, ms, 0))).toEqual([false, true]);
  expect([9_999, 10_000].map((ms) => shouldTick(paused, 'm', true, ms, 0))).toEqual([false, true]);
  expect(shouldTick(intent, 'a', true, NOW, 0)).toBe(false);
  // Gives the first of these silences at which `me` would step in, or undefined when none is long
  // enough.
  const takesOver = (me: string, others: string[], of = intent) =>
    [5_999, 6_000, 10_000, 25_000, 35_000].filter((ms) => shouldTakeOver(of, me, others, ms))[0];
  expect(takesOver('z', ['a'])).toBe(6_000);
  // One greater user is ahead in line: 6 s plus 4 s while playing, and 25 s plus 10 s when paused.
  expect(takesOver('a', ['z'])).toBe(10_000);
  expect(takesOver('a', ['z'], paused)).toBe(35_000);
  // "m" made the decision, so there is nothing to take over, however long the silence.
  expect(takesOver('m', [])).toBeUndefined();
});
