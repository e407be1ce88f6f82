import type { DayKey } from '@/dayKey';
import { type CalendarMonth, inMonth } from './days';

/** Anything that stands on a day of the calendar. */
export type DayItem = { day: DayKey; time: string | null; done: boolean };

/** By day and time, first what has no time. Equal ones keep their order. */
export const sortItems = <Item extends DayItem>(items: readonly Item[]): Item[] =>
  [...items].sort((a, b) => compare(a.day, b.day) || compare(a.time ?? '', b.time ?? ''));

/** What is still to be done, from today on. */
export const upcomingItems = <Item extends DayItem>(items: readonly Item[], today: DayKey): Item[] =>
  sortItems(items.filter(({ day, done }) => day >= today && !done));

export const itemsOn = <Item extends DayItem>(items: readonly Item[], day: DayKey): Item[] =>
  sortItems(items.filter((item) => item.day === day));

/** The days of a month that hold something, each with what it holds. */
export function monthGroups<Item extends DayItem>(items: readonly Item[], month: CalendarMonth) {
  const groups: { day: DayKey; items: Item[] }[] = [];
  for (const item of sortItems(items.filter(({ day }) => inMonth(day, month)))) {
    const last = groups.at(-1);
    if (last?.day === item.day) last.items.push(item);
    else groups.push({ day: item.day, items: [item] });
  }
  return groups;
}

export const markedDays = (items: readonly DayItem[], month: CalendarMonth): Set<DayKey> =>
  new Set(items.map(({ day }) => day).filter((day) => inMonth(day, month)));

const compare = (a: string, b: string): number => Number(a > b) - Number(a < b);
