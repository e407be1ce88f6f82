import { timeOf } from '@/backend/models/time';
import { dayNumber, keyOfDate, monthName, weekdayName } from '@/dayKey';

/** A day as a chat names it: "Today", "Yesterday", "Monday" within a week, then as in "Sun 3 Jan". */
export function dayLabel(date: Date, now = new Date()): string {
  const ago = dayNumber(now) - dayNumber(date);
  if (ago === 0) return 'Today';
  if (ago === 1) return 'Yesterday';
  if (ago > 1 && ago < 7) return weekdayName(date);
  const [weekday, month] = [weekdayName(date), monthName(date.getMonth() + 1)].map((name) => name.slice(0, 3));
  const day = `${weekday} ${date.getDate()} ${month}`;
  return date.getFullYear() === now.getFullYear() ? day : `${day} ${date.getFullYear()}`;
}

/** For each of a list's times the label of the day that begins there, if one does. */
export function dayBreaks(times: readonly (string | Date | null | undefined)[], now = new Date()): (string | null)[] {
  let day = '';
  return times.map((time) => {
    const date = time instanceof Date ? time : new Date(timeOf(time));
    if (Number.isNaN(date.getTime()) || keyOfDate(date) === day) return null;
    day = keyOfDate(date);
    return dayLabel(date, now);
  });
}
