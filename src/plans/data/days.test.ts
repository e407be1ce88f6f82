import { expect, it } from 'vitest';
import { countdownLine, milestoneDue, movedLine, planChange, whenProblem } from './countdown';
import { itemsOn, markedDays, monthGroups, upcomingItems } from './dayItems';
import {
  addDays,
  countdownLabel,
  dayKey,
  dayLabel,
  daysBetween,
  keyOf,
  monthCells,
  monthLabel,
  partsOf,
  shiftMonth,
} from './days';
import { answersLine, whenFrom } from './eventWords';

it('counts every day of eight years once, also where midnight is skipped', () => {
  const zone = process.env.TZ;
  process.env.TZ = 'America/Santiago'; // its clocks change at midnight
  try {
    const first = '2022-01-01';
    let [day, count] = [first, 0];
    for (let month = { year: 2022, month: 0 }; month.year < 2030; month = shiftMonth(month, 1)) {
      const cells = monthCells(month);
      const days = cells.filter((cell) => cell !== null);
      expect(cells.slice(0, cells.length - days.length)).toEqual(Array(cells.length - days.length).fill(null));
      for (const cell of days) {
        const { year, month: m, day: d } = partsOf(cell) ?? { year: 0, month: 0, day: 0 };
        const at = [cell, daysBetween(first, cell), addDays(cell, -count), dayKey(new Date(year, m, d, 12))];
        expect(at).toEqual([day, count, first, cell]);
        day = addDays(day, 1);
        count += 1;
      }
    }
    expect([day, count]).toEqual(['2030-01-01', 2922]);
  } finally {
    process.env.TZ = zone;
  }
});

it('rolls over, and leaves alone what is no day', () => {
  expect([keyOf(2026, 0, 0), keyOf(2026, 12, 1), keyOf(2026, -1, 1)]).toEqual([
    '2025-12-31',
    '2027-01-01',
    '2025-12-01',
  ]);
  const bad = ['2025-02-29', '2026-1-05', '2026-01-05 ', ''];
  expect(bad.map((key) => [partsOf(key), addDays(key, 1), dayLabel(key), daysBetween(key, '2026-01-01')])).toEqual(
    bad.map((key) => [null, key, key, null]),
  );
  expect(dayKey(new Date(Number.NaN))).toBe('');
  expect([monthCells({ year: 2026, month: 1 }).indexOf('2026-02-01'), monthCells({ year: 2026, month: 5 })[0]]).toEqual(
    [6, '2026-06-01'],
  );
});

it('says when a day is', () => {
  const labels = ['2026-06-05', '2026-06-06', '2026-06-11', '2026-06-12', '2026-06-04'];
  expect(labels.map((day) => countdownLabel(day, '2026-06-05'))).toEqual([
    'Today',
    'Tomorrow',
    'In 6 days',
    'Fri 12 Jun',
    'Thu 4 Jun',
  ]);
  expect([2026, 2027].map((year) => monthLabel({ year, month: 5 }, 2026))).toEqual(['June', 'June 2027']);
  expect(countdownLine(' ', 1, '09:05:00')).toBe('A plan · tomorrow at 09:05');
  expect(countdownLine('Dinner', 3, '19:00')).toBe('Dinner · in 3 days');
  expect(movedLine('Dinner', '2026-06-05', '19:30')).toBe('Dinner moved to Fri 5 Jun at 19:30');
});

it.each([
  [3, null, 480, 1439],
  [1, '07:00', 480, 1439],
  [0, null, 480, 1439],
  [0, '07:30', 390, 449],
  [0, '20:00', 480, 1199],
  [0, '00:30', 0, 29],
  [0, '00:00', null, null],
  [2, null, null, null],
])('tells of a plan %s days ahead at %s from minute %s to %s', (days, time, first, last) => {
  const due = Array.from({ length: 1440 }, (_minute, minute) => minute).filter((m) => milestoneDue(days, m, time));
  expect([due[0] ?? null, due.at(-1) ?? null]).toEqual([first, last]);
});

it('knows what has passed, and what counts as moving a plan', () => {
  const problems = [
    whenProblem('2026-06-04', null, '2026-06-05', 0),
    whenProblem('2026-06-05', '19:45', '2026-06-05', 1185),
    whenProblem('2026-06-05', '20:00', '2026-06-05', 1185),
    whenProblem('2026-06-06', '00:00', '2026-06-05', 1185),
  ];
  expect(problems).toEqual(['day-passed', 'time-passed', null, null]);
  const at = (onDate: string | null, atTime: string | null = null) => ({ onDate, atTime });
  expect(planChange(at('2026-06-05', '19:00'), at('2026-06-05', '19:00:00'))).toBe('same');
  expect(planChange(at('2026-06-05', '19:00'), at('2026-06-05'))).toBe('moved');
  expect(planChange(at(null), at('2026-06-05'))).toBe('dated');
  expect(planChange(at('2026-06-05'), at(null))).toBe('same');
});

it('puts what has no time first, and leaves out what has no day', () => {
  const item = (id: string, day: string, time: string | null = null, done = false) => ({ id, day, time, done });
  const items = [
    item('a', '2026-06-05', '19:00'),
    item('b', '2026-06-04', null, true),
    item('c', '2026-06-05'),
    item('d', '2026-06-05', '19:00'),
    item('e', ''),
    item('f', '2026-07-01'),
  ];
  const ids = (list: { id: string }[]) => list.map(({ id }) => id).join('');
  const june = { year: 2026, month: 5 };
  expect(ids(itemsOn(items, '2026-06-05'))).toBe('cad');
  expect(ids(upcomingItems(items, '2026-06-05'))).toBe('cadf');
  expect(monthGroups(items, june).map((group) => ids(group.items))).toEqual(['b', 'cad']);
  expect([...markedDays(items, june)]).toEqual(['2026-06-05', '2026-06-04']);
});

it.each([
  ['coming', 'coming', 'Both going'],
  ['cannot', 'cannot', 'Neither of you can go'],
  [null, null, "Noor hasn't answered · you haven't answered"],
  ['maybe', null, "You might go · Noor hasn't answered"],
  [null, 'coming', "Noor is going · you haven't answered"],
  ['coming', 'cannot', "You're going · Noor can't go"],
])('of %s and %s it says %s', (mine, theirs, line) => {
  const replies = [
    ...(theirs ? [{ userId: 'noor', reply: theirs }] : []),
    ...(mine ? [{ userId: 'ada', reply: mine }] : []),
  ];
  expect(answersLine(replies, 'ada', { userId: 'noor', name: 'Noor' })).toBe(line);
});

it.each([
  [' 5  9:05 ', new Date(2026, 5, 5, 9, 5)],
  ['31 08:00', null],
  ['5 24:00', null],
  ['5 9:5', null],
])('reads %j as a time of this month', (text, at) => {
  expect(whenFrom(text, new Date(2026, 5, 20))).toEqual(at);
});
