/*
 * Checks the calendar, the ring and the call controls as the browser renders them, by roles,
 * accessible names, measured positions and computed styles. Each test keeps what `show` returns in
 * `leave`, which is called after the test. Queries that read at once come after an awaited
 * expectation, which makes sure that something has been rendered.
 */
import type {} from '@vitest/browser-playwright';
import type { ReactNode } from 'react';
import { afterEach, expect, it, vi } from 'vitest';
import { page } from 'vitest/browser';
import { show } from '@/testing/stage';
import { Calendar } from './Calendar';
import { CallControls } from './CallControls';
import { ProgressRing } from './ProgressRing';

let leave = () => {};
// Calls through an arrow because `leave` is reassigned by each test; handing over `leave` itself
// would keep the first, empty function.
afterEach(() => leave());

const nothing = () => {};

// After the title come the year, the month counted from 0, the blanks before the 1st, the rows and
// the days. Weeks begin on Monday, so August 2026, which begins on a Saturday, has 5 blanks, and 5
// + 31 = 36 places take 6 rows.
it.each([
  ['a 28-day February from a Monday on', 2027, 1, 0, 4, 28],
  ['a month from a Sunday on', 2026, 1, 6, 5, 28],
  ['31 days from a Saturday on', 2026, 7, 5, 6, 31],
  ['a leap February', 2028, 1, 1, 5, 29],
])('lays out %s', async (_, year, month, blanks, weeks, days) => {
  leave = show(<Calendar year={year} month={month} onPick={nothing} />);
  await expect.element(page.getByRole('button', { name: '1', exact: true })).toBeVisible();
  const places = page
    .getByRole('button')
    .elements()
    .map((day) => day.getBoundingClientRect());
  expect(places).toHaveLength(days);
  // A column is about a seventh of the window, so the left edge of the 1st, divided by that and
  // rounded, counts the blanks before it. A margin does no harm while it is below half a column.
  expect(Math.round((places[0]?.x ?? 0) / (innerWidth / 7))).toBe(blanks);
  expect(new Set(places.map(({ y }) => Math.round(y))).size).toBe(weeks);
});

it('tells of a day all that is special about it, and reports a press', async () => {
  const pick = vi.fn<(day: number) => void>();
  const month = { year: 2026, month: 7, picked: 14, dots: new Set([14, 20]), onPick: pick };
  // One minute before midnight, so that comparing times instead of days would miss today.
  leave = show(<Calendar {...month} today={new Date(2026, 7, 14, 23, 59)} />);
  const picked = page.getByRole('button', { pressed: true });
  await expect.element(picked).toHaveAccessibleName('14, today, has plans');
  await page.getByRole('button', { name: '20, has plans' }).click();
  expect(pick).toHaveBeenCalledExactlyOnceWith(20);
  await expect.element(picked).toHaveAccessibleName('14, today, has plans'); // whoever shows it has the say
  leave();
  // The same day and month a year earlier must not count as today.
  leave = show(<Calendar {...month} today={new Date(2025, 7, 14)} />);
  await expect.element(picked).toHaveAccessibleName('14, has plans');
});

it.each<[ReactNode, string, number]>([
  [<ProgressRing key="" progress={0.62} label="62%" sub="done" />, '62% done', 0.62],
  [<ProgressRing key="" progress={1.4} label={12} />, '12', 1],
  [<ProgressRing key="" progress={Number.NaN} label="None" />, 'None', 0],
  [<ProgressRing key="" progress={-3} label="0" />, '0', 0],
])('draws a ring %#', async (ring, name, share) => {
  leave = show(<>{ring}</>);
  await expect.element(page.getByRole('img', { name, exact: true })).toBeVisible();
  const arc = page.getByRole('img').element().querySelectorAll('circle')[1] as SVGCircleElement;
  const { strokeDasharray, strokeDashoffset, strokeOpacity } = getComputedStyle(arc);
  // The offset is the part of the dash that stays undrawn, so 1 minus offset over length is the
  // share shown: for a progress of 1.4 the offset has to be 0.
  expect(1 - parseFloat(strokeDashoffset) / parseFloat(strokeDasharray)).toBeCloseTo(share, 2);
  expect(strokeOpacity).toBe(share > 0 ? '1' : '0'); // the round ends of no arc would be a dot
});

it('offers the controls of a call in rows of three, and its end by name also without words', async () => {
  const end = vi.fn<() => void>();
  const controls = ['Mute', 'Camera', 'Speaker', 'Flip'].map((label) => ({
    key: label,
    label,
    icon: () => null,
    active: label === 'Mute',
    onPress: nothing,
  }));
  leave = show(<CallControls controls={controls} onEnd={end} endLabel="Hang up" round />);
  // Does not wait by itself, so it is called only after the pressed button has been found.
  const y = (name: string) => page.getByRole('button', { name }).element().getBoundingClientRect().y;
  await expect.element(page.getByRole('button', { pressed: true })).toHaveAccessibleName('Mute');
  expect(y('Speaker')).toBe(y('Mute'));
  expect(y('Flip')).toBeGreaterThan(y('Mute'));
  await page.getByRole('button', { name: 'Hang up' }).click();
  expect(end).toHaveBeenCalledOnce();
});
