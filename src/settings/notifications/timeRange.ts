import { clockOfMinutes, DAY_MINUTES } from './notificationPrefs';

const QUARTER = 15;

/** The nearest quarter of an hour, within the day. */
export const toQuarter = (minutes: number): number => (Math.round(minutes / QUARTER) * QUARTER) % DAY_MINUTES;

/** What a range means, in a sentence; null when it has no length. */
export function rangeLine(from: number, until: number): string | null {
  if (from === until) return null;
  const [start, end] = [clockOfMinutes(from), clockOfMinutes(until)];
  return until < from
    ? `From ${start} tonight until ${end} the next morning.`
    : `From ${start} until ${end} the same day.`;
}
