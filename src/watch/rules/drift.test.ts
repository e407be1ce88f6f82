/*
 * Checks how a player's reports are read against where its room should be, and what correction
 * follows. The cases share one intent: playing, at 100 when the clock stood at 10 s, so 110 at
 * `NOW`. Times are passed in as plain numbers, so limits can be tested to the millisecond without
 * waiting.
 */
import { expect, it } from 'vitest';
import { drift, type DriftStep, jumped, rateRefused, readReport, stalled } from './drift';

const intent = { playing: true, at: 100, v: 3, by: 'm', stampMs: 10_000 };
const NOW = 20_000; // the room is at 110
const player = { canNudge: true, rate: 1, buffering: false, leadS: 0 };
const rate = (to: number): DriftStep => ({ kind: 'rate', rate: to });
const NONE: DriftStep = { kind: 'none' };

// A correction starts at 0.25 s off but ends only below 0.1 s, so 109.8 gives nothing at rate 1
// and also keeps a running 1.05 going. A lead of 60 s is cut to 10, hence the skip to 120.
it.each<[string, number, Partial<typeof player> & { lastSeekMs?: number }, DriftStep]>([
  ['is nearly there', 109.8, {}, NONE],
  ['is a little behind', 109.7, {}, rate(1.05)],
  ['is a little ahead', 110.3, {}, rate(0.95)],
  ['has caught up', 109.95, { rate: 1.05 }, rate(1)],
  ['goes on catching up', 109.8, { rate: 1.05 }, NONE],
  ['has got ahead while catching up', 110.15, { rate: 1.05 }, rate(0.95)],
  ['is far behind', 108.8, {}, { kind: 'seek', at: 110 }],
  ['is far behind on a slow line', 90, { leadS: 3 }, { kind: 'seek', at: 113 }],
  ['is far behind on a line that hardly moves', 90, { leadS: 60 }, { kind: 'seek', at: 120 }],
  ['has skipped just now', 90, { lastSeekMs: 16_001, rate: 1.05 }, rate(1)],
  ['has one speed and is a little behind', 109.3, { canNudge: false }, NONE],
  ['has one speed and is behind', 109.2, { canNudge: false }, { kind: 'seek', at: 110 }],
  ['loads', 90, { buffering: true, rate: 0.95 }, rate(1)],
])('brings a player back in step that %s', (_, at, { lastSeekMs = 0, ...more }, step) => {
  // With `lastSeekMs` at 0 the last skip is 20 s old, so skipping is allowed; 16_001 leaves 3_999
  // ms, just short of the 4 s between skips.
  expect(drift(intent, at, NOW, lastSeekMs, { ...player, ...more })).toEqual(step);
});

it('takes a report for a press only when no command can be behind it', () => {
  expect(readReport(intent, true, NOW, NOW - 100)).toBe('agrees');
  expect(readReport(intent, false, NOW, NOW - 1_499)).toBe('settling');
  expect(readReport(intent, false, NOW, NOW - 1_500)).toBe('decision');
});

// Playing from 10 for 2 s leads to 12, so 15 is exactly 3 s off and still no jump, while 15.1 is
// one.
it.each([
  [15, 2_000, true, false],
  [15.1, 2_000, true, true],
  [13.1, 2_000, false, true],
  [6, 1_000, true, true],
  [70, 60_000, false, false], // the phone slept
])('tells whether a report of %d s after %d ms is a jump (playing: %s)', (at, after, playing, is) => {
  const sample = { at: 10, ms: NOW };
  expect(jumped(sample, at, NOW + after, playing, 0)).toBe(is);
  // Shortly after a command even the rows that are jumps above must not count.
  expect(jumped(sample, at, NOW + after, playing, NOW + after - 1_499)).toBe(false);
});

it('notices a player that stands still, and one that refuses a rate', () => {
  const still = (afterMs: number, playing = true) => stalled({ at: 10, ms: NOW }, 10.1, NOW + afterMs, playing);
  expect([still(799), still(800), still(800, false)]).toEqual([false, true, false]);
  expect(rateRefused(1.05, 1, 0, 1_600)).toBe(true);
  // In turn: within the tolerance, normal speed asked for, too soon after asking, and no rate
  // reported.
  for (const [asked, reported, afterMs] of [
    [1.05, 1.049, 1_600],
    [1, 2, 1_600],
    [1.05, 1, 1_000],
    [1.05, undefined, 1_600],
  ] as const) {
    expect(rateRefused(asked, reported, 0, afterMs)).toBe(false);
  }
});
