import { counted } from '@/counted';

/** Seconds in words, in the largest unit that there is a whole one of. */
export function roughly(seconds: number): string {
  const days = Math.round(seconds / 86_400);
  if (days >= 1) return counted(days, 'day');
  const hours = Math.round(seconds / 3_600);
  if (hours >= 1) return counted(hours, 'hour');
  return counted(Math.max(1, Math.round(seconds / 60)), 'minute');
}
