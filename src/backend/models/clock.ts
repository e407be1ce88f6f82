import { timeOf } from './time';

/** The local time of day, as in 9:05 or 14:30; nothing for a time that can't be read. */
export function clockOf(time: string): string {
  const at = new Date(timeOf(time));
  return Number.isNaN(at.getTime()) ? '' : `${at.getHours()}:${String(at.getMinutes()).padStart(2, '0')}`;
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
