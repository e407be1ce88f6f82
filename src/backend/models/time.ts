import { twoDigits } from '@/clock';

/**
 * A time of the backend. The zone may be short, or missing: then it is UTC. It names the months itself, because a phone
 * takes a 13th for the next January.
 */
const TIME = /^(\d{4}-(?:0[1-9]|1[0-2])-\d\d)[T ](\d\d:\d\d(?::\d\d)?)(?:\.(\d+))?(?:Z|([+-]\d\d)(?::?(\d\d))?)?$/i;

/** Microseconds since 1970, the backend's own precision; NaN when the text is no time. */
export function microsOf(text: string | null | undefined): number {
  const [found, day, clock, fraction = '', hours = '+00', minutes = '00'] = TIME.exec(text?.trim() ?? '') ?? [];
  if (found === undefined) return Number.NaN;
  return Date.parse(`${day}T${clock}${hours}:${minutes}`) * 1000 + Number(fraction.slice(0, 6).padEnd(6, '0'));
}

/** Milliseconds since 1970, cut and not rounded; NaN when the text is no time. */
export const timeOf = (text: string | null | undefined): number => Math.floor(microsOf(text) / 1000);

/** The local time of day, as in 9:05 or 14:30; nothing for a time that can't be read. */
export function clockOf(time: string): string {
  const at = new Date(timeOf(time));
  return Number.isNaN(at.getTime()) ? '' : `${at.getHours()}:${twoDigits(at.getMinutes())}`;
}

/** When a pause or a feeling will end: the time of day, with the day when that is tomorrow. None is longer than that. */
export function endClock(time: string, now: number): string {
  const clock = clockOf(time);
  const isToday = new Date(timeOf(time)).toDateString() === new Date(now).toDateString();
  return isToday || !clock ? clock : `${clock} tomorrow`;
}

const DAY_MS = 86_400_000;

const midnightOf = (date: Date): number => new Date(date).setHours(0, 0, 0, 0);

/** When something was: the time of day, after its day unless that is today. Counts calendar days, not spans of 24 hours. */
export function stampOf(time: string, now: number): string {
  const clock = clockOf(time);
  const then = new Date(timeOf(time));
  const today = new Date(now);
  const days = Math.round((midnightOf(today) - midnightOf(then)) / DAY_MS); // a day can have 23 or 25 hours
  if (!(days > 0)) return clock;
  if (days === 1) return `yesterday ${clock}`;
  if (days < 7) return `${then.toLocaleDateString('en-GB', { weekday: 'long' })} ${clock}`;
  const month = then.toLocaleDateString('en-GB', { month: 'short' });
  const year = then.getFullYear() === today.getFullYear() ? '' : ` ${then.getFullYear()}`;
  return `${then.getDate()} ${month}${year} ${clock}`;
}

/** How long ago, as in 5m, 3h or 2d. */
export function formatAge(time: string | null | undefined, now = Date.now()): string | null {
  const minutes = Math.floor((now - timeOf(time)) / 60_000);
  if (Number.isNaN(minutes)) return null;
  if (minutes < 1) return 'now';
  if (minutes < 60) return `${minutes}m`;
  const hours = Math.floor(minutes / 60);
  return hours < 24 ? `${hours}h` : `${Math.floor(hours / 24)}d`;
}
