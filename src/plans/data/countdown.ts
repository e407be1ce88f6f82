import type { DayKey } from '@/dayKey';
import { dayLabel, daysBetween, minutesOf, timeLabel } from './days';

/** How many days before a plan the chat tells of it. */
export const MILESTONES = [3, 1, 0] as const;

const FROM_EIGHT = 8 * 60;

type When = { onDate: DayKey | null; atTime: string | null };

/** As in "tomorrow at 19:30". */
export function countdownWhen(days: number, time: string | null): string {
  if (days === 0) return `today${atClock(time)}`;
  return days === 1 ? `tomorrow${atClock(time)}` : `in ${days} days`;
}

/** What the chat says at a milestone, as in "Dinner · today at 19:30". The backend writes the same words. */
export const countdownLine = (title: string, days: number, time: string | null): string =>
  `${nameOf(title)} · ${countdownWhen(days, time)}`;

/** What the chat says of a plan that moves, as in "Dinner moved to Fri 5 Jun at 19:30". */
export const movedLine = (title: string, day: DayKey, time: string | null): string =>
  `${nameOf(title)} moved to ${dayLabel(day)}${atClock(time)}`;

/** Whether the chat tells of it at that minute of the milestone's day: from eight on, or an hour before an early plan. */
export function milestoneDue(days: number, minute: number, time: string | null): boolean {
  if (!MILESTONES.some((milestone) => milestone === days)) return false;
  if (days > 0 || time === null) return minute >= FROM_EIGHT;
  const start = minutesOf(time) ?? 0;
  return minute >= Math.min(Math.max(start - 60, 0), FROM_EIGHT) && minute < start;
}

/** Why a plan can't be set to that day and time. */
export function whenProblem(
  day: DayKey,
  time: string | null,
  today: DayKey,
  minutesNow: number,
): 'day-passed' | 'time-passed' | null {
  const days = daysBetween(today, day);
  if (days === null || days < 0) return 'day-passed';
  return days === 0 && time !== null && (minutesOf(time) ?? 0) <= minutesNow ? 'time-passed' : null;
}

/** What a change does to a plan's countdown: an idea gets a day, or a plan another day or time. */
export function planChange(before: When, after: When): 'same' | 'dated' | 'moved' {
  if (!before.onDate) return after.onDate ? 'dated' : 'same';
  if (!after.onDate) return 'same';
  const isSame = before.onDate === after.onDate && timeLabel(before.atTime) === timeLabel(after.atTime);
  return isSame ? 'same' : 'moved';
}

const nameOf = (title: string): string => title.trim() || 'A plan';

function atClock(time: string | null): string {
  const label = timeLabel(time);
  return label ? ` at ${label}` : '';
}
