import type { Countdown } from './cards';
import { amountIn, type Raw } from './columns';
import { textOf } from './fields';

/** What a system message says of a plan to come, if it says so. */
export function countdownOf(row: Raw<'messages'>): Countdown | null {
  if (row.kind !== 'system' || textOf(row.countdown_plan) === null) return null;
  if (row.countdown_days === null || row.countdown_days === undefined) return { days: -1 };
  const days = amountIn(row.countdown_days);
  return days === 0 || days === 1 || days === 3 ? { days } : null;
}
