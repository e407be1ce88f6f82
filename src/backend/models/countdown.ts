import { looseNumber, type Raw, textOf } from './fields';

/** Days until a plan (3, 1 or 0), or -1 when it was moved. */
export type Countdown = { days: 3 | 1 | 0 | -1 };

/** What a system message says of a plan to come, if it says so. */
export function countdownOf(row: Raw<'messages'>): Countdown | null {
  if (row.kind !== 'system' || textOf(row.countdown_plan) === null) return null;
  if (row.countdown_days === null || row.countdown_days === undefined) return { days: -1 };
  const days = looseNumber(row.countdown_days);
  return days === 0 || days === 1 || days === 3 ? { days } : null;
}
