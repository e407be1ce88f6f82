/*
 * Checks how plans, calls and dates become calendar entries, what is written under them, and how
 * the countdown and the yearly days are worded. Small builders fill in a complete record, and each
 * case overrides the fields it is about. The dates are built from local parts, so the expected
 * times hold in whichever time zone the tests run.
 */
import { expect, it } from 'vitest';
import type { CallPlan } from '@/calls/callPlan';
import type { CoupleDate } from '@/couples/data/dates';
import type { CouplePlan } from '@/couples/data/plans';
import { itemsOn, upcomingItems } from '../data/dayItems';
import type { RoomEvent } from '../data/events';
import { detailLine, entriesOf, startsIn } from './entries';
import { birthdayName, importantDays } from './importantDays';

const pair = { me: 'ada', myName: 'Ada', partner: { userId: 'noor', name: 'Noor' } };

const plan = (more: Partial<CouplePlan>): CouplePlan => ({
  id: 'plan',
  kind: 'eat',
  title: 'Noodles',
  note: null,
  addedBy: 'noor',
  doneBy: null,
  doneAt: null,
  onDate: '2026-06-05',
  atTime: null,
  createdAt: 0,
  ...more,
});
const call = (more: Partial<CallPlan>): CallPlan => ({
  id: 'call',
  roomId: 'us',
  createdBy: 'ada',
  startsAt: new Date(2026, 5, 5, 19, 30),
  kind: 'video',
  ringEveryone: true,
  weekly: false,
  invitees: [],
  videoId: null,
  lastRungAt: null,
  status: 'accepted',
  turnOf: null,
  proposedBy: null,
  cardMessageId: null,
  ...more,
});
/**
 * The partner has no reply here, which is what brings out "Noor hasn't answered" further down.
 */
const event: RoomEvent = {
  id: 'event',
  title: 'Concert',
  at: new Date(2026, 5, 5, 19, 30),
  place: 'Old pier',
  note: null,
  createdBy: 'ada',
  replies: [{ userId: 'ada', reply: 'coming' }],
};

it('puts plans, calls and dates of one day in order, and leaves out what has no day', () => {
  const plans = [plan({ atTime: '19:30:00' }), plan({ id: 'early' }), plan({ id: 'idea', onDate: null })];
  // An invalid Date stands for a broken record; it has to be left out without making the whole
  // list fail.
  const damaged = { ...event, id: 'damaged', at: new Date(Number.NaN) };
  const entries = entriesOf(
    [...plans, plan({ id: 'never', onDate: '2026-02-30' })],
    [call({}), call({ id: 'declined', status: 'declined' })],
    [event, damaged],
  );
  const ids = (list: typeof entries) => list.map(({ id }) => id);
  // The plan without a time comes first. The other four all fall at 19:30, so they keep the order
  // of the input: plans, calls, dates.
  expect(ids(itemsOn(entries, '2026-06-05'))).toEqual(['early', 'plan', 'call', 'declined', 'event']);
  // The declined call counts as done, so it stays on its day but is missing from what is coming
  // up.
  expect(ids(upcomingItems(entries, '2026-06-05'))).toEqual(['early', 'plan', 'call', 'event']);
  expect(ids(upcomingItems(entries, '2026-06-06'))).toEqual([]);
});

it('says what an entry is, and who is awaited', () => {
  const lines = entriesOf(
    [plan({ atTime: '09:05:00' }), plan({ kind: 'watch', doneAt: 1, doneBy: 'ada' })],
    [
      call({ status: 'proposed', turnOf: 'ada', weekly: true }),
      call({ status: 'proposed', turnOf: 'noor' }),
      call({ status: 'expired' }),
    ],
    [event],
  ).map((entry) => detailLine(entry, pair));
  // Parts that are null leave no stray separator: the watched film has no time and its line goes
  // straight from the kind to who did it.
  expect(lines).toEqual([
    'Eat · 09:05 · added by Noor',
    'To watch · done by Ada',
    '19:30 · waiting for your answer · every week',
    '19:30 · waiting for Noor',
    '19:30 · no answer',
    "19:30 · Old pier · You're going · Noor hasn't answered",
  ]);
  const [first] = entriesOf([plan({})], [], []);
  // With a day to count from, the distance comes first in the line.
  expect(first && detailLine(first, pair, '2026-06-04')).toBe('Tomorrow · Eat · added by Noor');
});

it.each([
  [0, null],
  [1, 'in 1 minute'],
  [59, 'in 59 minutes'],
  [60, 'in 1 hour'],
  [1439, 'in 24 hours'],
  [1440, null],
])('%s minutes before, a date starts %s', (minutes, words) => {
  expect(startsIn(new Date(minutes * 60_000), new Date(0))).toBe(words);
});

it('names the days that matter, from their first year on', () => {
  const date = (more: Partial<CoupleDate>): CoupleDate => ({
    id: 'd',
    kind: 'together',
    label: null,
    month: 2,
    day: 14,
    year: null,
    ...more,
  });
  // The wedding of 2027 must be absent in 2026 and present in 2028. The label of a single space
  // must count as no label.
  const dates = [date({}), date({ kind: 'wedding', day: 20, year: 2027 }), date({ kind: 'other', label: ' ', day: 3 })];
  const birthdays = [{ month: 2, day: 29, name: birthdayName(' Noor ', false) }];
  // Stored dates count months from 1, but the month asked for counts from 0, so 1 is February
  // here.
  const february = (year: number) => Object.fromEntries(importantDays({ year, month: 1 }, dates, birthdays));
  // 2026 is no leap year, so the birthday of 29 February falls on the 28th; in 2028 it keeps its
  // own day.
  expect(february(2026)).toEqual({
    '2026-02-03': ['A special day'],
    '2026-02-14': ['Together since', "Valentine's Day"],
    '2026-02-28': ["Noor's birthday"],
  });
  expect(Object.keys(february(2028))).toEqual(['2028-02-03', '2028-02-14', '2028-02-20', '2028-02-29']);
  expect([birthdayName('Ada', true), birthdayName(' ', false)]).toEqual(['Your birthday', 'Their birthday']);
});
