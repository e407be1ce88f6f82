import { clock, hourClock } from '@/clock';

/** How long a call has lasted, as in 00:07 or 1:00:00. */
export function timerOf(seconds: number): string {
  const whole = Math.max(0, Math.floor(seconds));
  return whole < 3600 ? clock(Math.floor(whole / 60), whole % 60) : hourClock(whole);
}
