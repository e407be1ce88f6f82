import { clockOf, timeOf } from '@/backend/models/time';
import { dayNumber, monthName } from '@/dayKey';

const inBritain = (time: string, options: Intl.DateTimeFormatOptions) =>
  new Date(timeOf(time)).toLocaleDateString('en-GB', options);

export const dayAndMonth = (time: string): string => inBritain(time, { day: 'numeric', month: 'short' });

/** What tells that older things weren't looked at, as in " since 9 Dec"; nothing when all were. */
export function sinceDay(time: string | null | undefined, now: Date): string {
  if (!time) return '';
  const year = new Date(timeOf(time)).getFullYear();
  return ` since ${dayAndMonth(time)}${year === now.getFullYear() ? '' : ` ${year}`}`;
}

/** When a message was written, in a word: the time today, else the weekday, and the day from a week back. */
export function shortDay(time: string, now = new Date()): string {
  const ago = dayNumber(now) - dayNumber(new Date(timeOf(time)));
  if (ago === 0) return clockOf(time);
  return ago > 0 && ago < 7 ? inBritain(time, { weekday: 'short' }) : dayAndMonth(time);
}

/** Under which heading something shared at that time stands. */
export function mediaSection(time: string, now = new Date()): string {
  const date = new Date(timeOf(time));
  if (dayNumber(now) - dayNumber(date) < 7) return 'This week';
  const month = monthName(date.getMonth() + 1);
  return date.getFullYear() === now.getFullYear() ? month : `${month} ${date.getFullYear()}`;
}

export type Section<Item> = { title: string; items: Item[] };

/** Groups items that come newest first. */
export function bySection<Item extends { createdAt: string }>(
  items: readonly Item[],
  now = new Date(),
): Section<Item>[] {
  const sections: Section<Item>[] = [];
  for (const item of items) {
    const title = mediaSection(item.createdAt, now);
    const last = sections.at(-1);
    if (last?.title === title) last.items.push(item);
    else sections.push({ title, items: [item] });
  }
  return sections;
}

/** The corners of a tile: round at the four ends of the grid. */
export function tileRadius(index: number, count: number, columns = 3): number {
  const [row, rows] = [Math.floor(index / columns), Math.ceil(count / columns)];
  const isEnd = index % columns === 0 || index % columns === columns - 1 || index === count - 1;
  return isEnd && (row === 0 || row === rows - 1) ? 12 : 4;
}
