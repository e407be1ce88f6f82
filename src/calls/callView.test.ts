/*
 * Checks how calls are worded, stamped, read from rows, merged and filtered. Most cases pass small
 * call logs, made by `call` and `mine`, through the functions under test and compare the finished
 * text. The wording is seen from the user `me`, so the same log reads differently by who its
 * caller is. Dates are built in local time wherever a clock time is expected, so the results don't
 * depend on the time zone of the machine.
 */
import { expect, it } from 'vitest';
import { stampOf } from '@/backend/models/time';
import { type CallEntry, inFilter, mergeCalls, withFirstPage } from './callEntries';
import { type CallLog, callLogOf } from '@/backend/models/callLog';
import { callLength, callLine, callView, callWithout } from './callView';

/**
 * Ids left out here, such as `gone`, `x` and `y`, stand for people whose name the screen doesn't
 * know: `nameOf` gives undefined for them.
 */
const NAMES: Record<string, string> = { ada: 'Ada', noor: 'Noor', eli: 'Eli' };
const nameOf = (id: string) => NAMES[id];

/** A call between Ada and me, who am `me`. */
const call = (fields: Partial<CallLog> = {}): CallLog => ({
  media: 'audio',
  outcome: 'completed',
  cancelled: false,
  busy: false,
  seconds: null,
  startedAt: new Date(2026, 0, 5, 9, 5).toISOString(),
  group: false,
  caller: 'ada',
  people: ['ada', 'me'],
  ...fields,
});
/**
 * Just the caller changes. `people` still holds Ada and me unless a case replaces it, so Ada is
 * the other one.
 */
const mine = (fields: Partial<CallLog> = {}) => call({ caller: 'me', ...fields });

// Each row is a title, the log, the full line, the short detail and the icon. The nameless cases
// pin the fallbacks: "them" inside a sentence, "They" at its start and "Someone" for an unknown
// caller. A cancelled call to me keeps the incoming icon although its outcome is `missed`.
it.each<[string, CallLog, line: string, detail: string, icon: string]>([
  [
    'a busy call to me',
    call({ outcome: 'missed', busy: true }),
    'You missed a call from Ada · Voice call · you were on another call',
    'Missed call · Voice call',
    'missed',
  ],
  [
    'a cancelled call to me',
    call({ outcome: 'missed', cancelled: true, media: 'video' }),
    'Ada cancelled a call · Video call',
    'Ada cancelled · Video call',
    'incoming',
  ],
  [
    'my call that lasted',
    mine({ seconds: 305 }),
    'You called Ada · Voice call · 5 min',
    'You called · Voice call · 5 min',
    'outgoing',
  ],
  [
    'my call to somebody without a name',
    mine({ people: ['me', 'gone'] }),
    'You called them · Voice call',
    'You called · Voice call',
    'outgoing',
  ],
  [
    'a call declined by somebody without a name',
    mine({ outcome: 'declined', people: ['gone'] }),
    'They declined your call · Voice call',
    'Declined · Voice call',
    'outgoing',
  ],
  [
    'a call by somebody without a name that failed',
    call({ outcome: 'failed', caller: null }),
    "Someone called you · Voice call · didn't connect",
    "Didn't connect · Voice call",
    'incoming',
  ],
  [
    'my group call, two joined without a name',
    mine({ group: true, seconds: 300, people: ['me', 'ada', 'noor', 'x', 'y'] }),
    'You started a group voice call · 5 min · Ada, Noor and 2 others joined',
    'You called · Group voice call · 5 min',
    'outgoing',
  ],
  [
    'my group call that many joined',
    mine({ group: true, people: ['me', 'ada', 'noor', 'eli', 'x', 'y'] }),
    'You started a group voice call · Ada, Noor and 3 others joined',
    'You called · Group voice call',
    'outgoing',
  ],
  [
    'a group call that I alone joined',
    call({ group: true, media: 'video' }),
    'Ada started a group video call · You joined',
    'Ada called · Group video call',
    'incoming',
  ],
  [
    'a group call that only people without a name joined',
    mine({ group: true, people: ['x', 'y'] }),
    'You started a group voice call · 2 people joined',
    'You called · Group voice call',
    'outgoing',
  ],
  [
    'a group call that I missed',
    call({ group: true, outcome: 'missed', busy: true }),
    'You missed a group voice call from Ada',
    'Missed call · Group voice call',
    'missed',
  ],
])('tells of %s', (_, log, line, detail, icon) => {
  // `missed` can be derived from the icon because an outgoing call is not counted as missed, and a
  // missed one gets that icon. `toMatchObject` leaves `sentence`, `status` and `outgoing`
  // unchecked.
  expect(callView(log, 'me', nameOf)).toMatchObject({ line, detail, icon, missed: icon === 'missed' });
});

it('leaves whoever the user has blocked out of a group call, with their number', () => {
  const blocked = new Set(['noor', 'x']);
  const log = mine({ group: true, people: ['me', 'ada', 'noor', 'x', 'y'] });
  // Without noor and x the log holds me, ada and y. The caller isn't counted among those who
  // joined, which leaves two: Ada by name and y as "1 other". Blocked people must not show up in
  // the count either, or it would say 3.
  expect(callView(callWithout(log, blocked), 'me', nameOf).line).toBe(
    'You started a group voice call · Ada and 1 other joined',
  );
  // Between two people nothing is filtered, even if the other one is blocked: the line would
  // otherwise lose the person it is about.
  const between = mine({ people: ['noor'] });
  expect(callWithout(between, blocked)).toEqual(between);
});

it('ends the line in a chat with the time of the call', () => {
  expect(callLine(call(), 'me', nameOf)).toBe('Ada called you · Voice call · 9:05');
});

// The cases sit on the edges. A negative length counts as zero, 59.9 seconds are not rounded up to
// a minute, 3599 stays at 59 min, and 7500 seconds are 125 minutes, so 2 h 5 min.
it.each([
  [-3, 'under a minute'],
  [59.9, 'under a minute'],
  [60, '1 min'],
  [3599, '59 min'],
  [3600, '1 h 0 min'],
  [7500, '2 h 5 min'],
])('%s seconds last %s', (seconds, words) => {
  expect(callLength(seconds)).toBe(words);
});

it('reads a call only from a row that tells how it went', () => {
  const row = { call_outcome: 'missed', call_media: 'audio', call_started_at: '2026-01-05T09:05:00Z' };
  // Cancelled wins where a row claims both, so `busy` comes out false. Entries of `call_people`
  // that aren't strings are dropped.
  expect(callLogOf({ ...row, call_cancelled: true, call_busy: true, call_people: ['ada', 5] })).toMatchObject({
    cancelled: true,
    busy: false,
    people: ['ada'],
  });
  // A completed call can't be cancelled, whatever the row says, and a length that arrives as text
  // becomes a number.
  expect(callLogOf({ ...row, call_outcome: 'completed', call_cancelled: true, call_seconds: '12' })).toMatchObject({
    cancelled: false,
    seconds: 12,
  });
  // An outcome that isn't known gives no log at all, just like a row without the call columns.
  expect(callLogOf({ ...row, call_outcome: 'ringing' })).toBeNull();
  expect(callLogOf({})).toBeNull();
});

// Days are counted by the calendar, not in spans of 24 hours: 23:30 is "yesterday" an hour later.
// From 3 to 10 March is less than seven full days, but both are Tuesdays, so the weekday would
// mislead and the date is shown. A time ahead of the phone's clock gets the bare time.
it.each<[string, Date, Date, string]>([
  ['an hour ago, before midnight', new Date(2026, 2, 4, 23, 30), new Date(2026, 2, 5, 0, 30), 'yesterday 23:30'],
  ['two calendar days back', new Date(2026, 2, 3, 0, 10), new Date(2026, 2, 5, 6, 0), 'Tuesday 0:10'],
  ['a week ago', new Date(2026, 2, 3, 9, 5), new Date(2026, 2, 10, 6, 0), '3 Mar 9:05'],
  ['in another year', new Date(2025, 11, 3, 9, 5), new Date(2026, 2, 10, 6, 0), '3 Dec 2025 9:05'],
  ['by a phone whose clock is behind', new Date(2026, 2, 6, 9, 5), new Date(2026, 2, 5, 6, 0), '9:05'],
])('stamps a call %s', (_, then, now, stamp) => {
  expect(stampOf(then.toISOString(), now.getTime())).toBe(stamp);
});

it('merges calls by id, newest first, and of two at once the greater id', () => {
  const entry = (id: string, startedAt: string, seconds = 0): CallEntry => ({
    id,
    roomId: 'room',
    log: call({ startedAt, seconds }),
  });
  const old = entry('a', '2026-01-01T10:00:00Z');
  // Entry b is in both lists, and the one from the second list, with 60 seconds, must win. Entry c
  // starts at the same instant as b but writes its offset as `+00`. Compared as text it would sort
  // as older than b, so the times have to be compared as times.
  const merged = mergeCalls(
    [old, entry('b', '2026-01-02T10:00:00Z')],
    [entry('c', '2026-01-02T10:00:00+00'), entry('b', '2026-01-02T10:00:00Z', 60)],
  );
  expect(merged.map(({ id, log }) => [id, log.seconds])).toEqual([
    ['c', 0],
    ['b', 60],
    ['a', 0],
  ]);
});

it('keeps older calls when the first page is read again, unless some between would be missing', () => {
  // Makes calls with the ids `from` up to but not including `to`. Each id lies a minute before the
  // one below it, so a greater number is an older call.
  const entries = (from: number, to: number) =>
    Array.from({ length: to - from }, (_, index): CallEntry => {
      const at = from + index;
      return { id: String(at), roomId: 'room', log: call({ startedAt: new Date(2026, 0, 1, 0, -at).toISOString() }) };
    });
  const ids = (all: CallEntry[]) => all.map(({ id }) => id).join(' ');
  // The old list 3 to 7 and the new page 1 to 3 share call 3, so there is no gap between them and
  // everything older stays.
  expect(ids(withFirstPage(entries(3, 8), entries(1, 4)))).toBe('1 2 3 4 5 6 7');
  // Here the page ends at 3 and the old list begins at 5. Call 4 might exist unseen, so the old
  // ones are let go.
  expect(ids(withFirstPage(entries(5, 8), entries(1, 4)))).toBe('1 2 3');
  // The page reaches down to 4 without 3, which tells that 3 is gone. Calls 5 and 6 are older than
  // the page and stay.
  const deleted = entries(1, 5).filter(({ id }) => id !== '3');
  expect(ids(withFirstPage(entries(1, 7), deleted))).toBe('1 2 4 5 6');
});

it('filters the history', () => {
  const [missed, outgoing] = [call({ outcome: 'missed' }), mine()].map((log) => callView(log, 'me', nameOf));
  // Each row of the result is a filter, and each column a call: first the missed one, then mine.
  const shown = ['missed', 'outgoing', 'all'].map((filter) =>
    [missed, outgoing].map((view) => !!view && inFilter(view, filter)),
  );
  expect(shown).toEqual([
    [true, false],
    [false, true],
    [true, true],
  ]);
});
