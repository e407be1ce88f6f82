import { timeOf } from '@/backend/models/time';
import { timeLabel, weekdayName } from '@/dayKey';
import { signInSentences } from './signInSentences';

/** What the server says of a password before it may be tried. */
export type GuardAnswer =
  | { result: 'ok' }
  | { result: 'wrong'; left: number }
  | { result: 'locked'; until: string }
  | { result: 'slow_down'; retryAt: string };

/** Null for what is no answer. The sign-in then goes ahead: the server locks people out whatever the app does. */
export function parseGuard(data: unknown): GuardAnswer | null {
  const { result, left, until, retry_at: retryAt } = Object(data) as Record<string, unknown>;
  if (result === 'ok') return { result };
  if (result === 'wrong') return { result, left: typeof left === 'number' ? left : 0 };
  if (result === 'locked' && isTime(until)) return { result, until };
  if (result === 'slow_down' && isTime(retryAt)) return { result, retryAt };
  return null;
}

const isTime = (value: unknown): value is string => typeof value === 'string' && !Number.isNaN(timeOf(value));

/** What to tell somebody whose password may not be tried now. */
export function guardSentence(answer: GuardAnswer, now = new Date()): string | null {
  if (answer.result === 'slow_down') return signInSentences.slowDown;
  if (answer.result !== 'locked') return null;
  const nextMinute = new Date(timeOf(answer.until) + 59_000); // a lock may end within a minute
  return signInSentences.locked.replace('<clock>', clockAt(nextMinute, now));
}

/** A time where the phone is, as in "14:03", or "Tue 09:15" on another day than now. */
function clockAt(time: Date, now: Date): string {
  const clock = timeLabel(time.getHours(), time.getMinutes());
  return time.toDateString() === now.toDateString() ? clock : `${weekdayName(time).slice(0, 3)} ${clock}`;
}
