/*
 * Pins down how the end of a call is classed and worded: the outcome, the line among recent calls,
 * the durations, and the notice that holds a call back. Times are built in the local zone and the
 * current time is mostly passed in, so the results don't hang on when the tests run.
 */
import { expect, it, vi } from 'vitest';
import { timerOf } from './callTimer';
import { type CallRecord, dialGate, outcomeOf, spokenDuration, toCallRow } from './outcomes';

// Once connected, only 'failed' sets a call apart. Before that the direction decides too:
// 'hung-up' is noAnswer for the caller but failedBeforeConnect for the one called.
it.each<['incoming' | 'outgoing', string, boolean, string]>([
  ['outgoing', 'hung-up', true, 'completed'],
  ['incoming', 'failed', true, 'droppedAfterConnect'],
  ['outgoing', 'failed', false, 'failedBeforeConnect'],
  ['outgoing', 'declined', false, 'declinedByThem'],
  ['incoming', 'declined', false, 'declinedByMe'],
  ['outgoing', 'hung-up', false, 'noAnswer'],
  ['outgoing', 'dark', false, 'noAnswer'],
  ['incoming', 'unanswered', false, 'missed'],
  ['incoming', 'hung-up', false, 'failedBeforeConnect'],
])('an %s call that ends by "%s" (connected: %s) is %s', (direction, reason, everConnected, outcome) => {
  expect(outcomeOf(direction, reason, everConnected)).toBe(outcome);
});

/**
 * Months count from zero, so 2 is March.
 */
const at = (day: number, hour: number, minute: number) => new Date(2026, 2, day, hour, minute).getTime();
const call: CallRecord = {
  id: 'call',
  name: 'Noor',
  kind: 'audio',
  at: at(6, 9, 5), // a Friday
  seconds: 420,
  direction: 'outgoing',
  outcome: 'completed',
};

// Each row changes a few fields of the call above. The second is only twenty minutes old but has
// crossed midnight, so it reads as yesterday.
it.each<[Partial<CallRecord>, number, string]>([
  [{}, at(6, 9, 30), 'Audio · 7m · 9:05'],
  [{ at: at(6, 23, 50) }, at(7, 0, 10), 'Audio · 7m · yesterday 23:50'],
  [{ outcome: 'droppedAfterConnect', seconds: 3 }, at(9, 9, 0), 'Audio · under a minute · cut off · Friday 9:05'],
  [{ outcome: 'noAnswer', kind: 'video' }, at(6, 10, 0), 'Video · no answer · 9:05'],
  [{ outcome: 'declinedByMe', group: true }, at(6, 10, 0), 'Group audio · declined · 9:05'],
  [{ outcome: 'failedBeforeConnect' }, at(6, 10, 0), "Audio · didn't connect · 9:05"],
  [{ outcome: 'missed', group: true, kind: 'video' }, at(7, 10, 0), 'Missed group video call · yesterday 9:05'],
])('words %o', (fields, now, detail) => {
  expect(toCallRow({ ...call, ...fields }, now)).toMatchObject({ title: 'Noor', detail });
  expect(toCallRow({ ...call, ...fields }, now).missed).toBe(fields.outcome === 'missed');
});

it('counts days by the calendar, also past the night that is an hour short', () => {
  vi.stubEnv('TZ', 'Europe/Lisbon'); // the clocks change on 29 March 2026
  expect(toCallRow({ ...call, at: at(28, 23, 50) }, at(29, 23, 0)).detail).toContain('yesterday 23:50');
  // Only 22 hours and 55 minutes lie between these two, as that day has 23 hours; dividing the
  // elapsed time by 24 hours would give no full day.
  expect(toCallRow({ ...call, at: at(29, 0, 10) }, at(30, 0, 5)).detail).toContain('yesterday 0:10');
  vi.unstubAllEnvs();
});

it('says how long', () => {
  expect([59, 60, 3599, 3600, 3900].map(spokenDuration)).toEqual(['under a minute', '1m', '59m', '1h 0m', '1h 5m']);
  // Negative time is raised to zero and fractions are dropped: 3661.9 becomes 3661, which is
  // 1:01:01.
  expect([-3, 7.9, 3599, 3600, 3661.9].map(timerOf)).toEqual(['00:00', '00:07', '59:59', '1:00:00', '1:01:01']);
});

it('holds a call back while the other one is dark', () => {
  const until = new Date(at(6, 18, 5)).toISOString();
  expect(dialGate('Noor', until, at(6, 18, 0))).toBe(
    "Noor is paused until 18:05. Their phone won't ring, and they'll see a missed call.",
  );
  // The end itself no longer holds the call back: at 18:05 sharp the time isn't later than now.
  expect([dialGate('Noor', until, at(6, 18, 5)), dialGate('Noor', null)]).toEqual([null, null]);
});
