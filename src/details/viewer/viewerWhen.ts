import { clockOf, timeOf } from '@/backend/models/time';
import { monthName } from '@/dayKey';

/** When something was sent, by the phone's clock: "Today, 9:05" or "3 Mar 2023, 21:40". Nothing for what is no time. */
export function viewerWhen(time: string, now = Date.now()): string {
  const [at, today] = [new Date(timeOf(time)), new Date(now)];
  if (Number.isNaN(at.getTime())) return '';
  if (at.toDateString() === today.toDateString()) return `Today, ${clockOf(time)}`;
  const day = `${at.getDate()} ${monthName(at.getMonth() + 1).slice(0, 3)}`;
  const year = at.getFullYear() === today.getFullYear() ? '' : ` ${at.getFullYear()}`;
  return `${day}${year}, ${clockOf(time)}`;
}
