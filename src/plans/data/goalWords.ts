import { counted } from '@/counted';
import type { Goal } from './goals';

/** How far the goal is, up to 100; none without a target. */
export function goalPct(goal: Goal): number | null {
  const target = targetOf(goal);
  return target && Math.min(100, Math.round((goal.soFar / target) * 100));
}

/** As in "₦40,000 of ₦100,000", "7 of 30 days" or "12 nights". */
export function goalLine(goal: Goal): string {
  const { kind, soFar, currency } = goal;
  const target = targetOf(goal);
  if (kind === 'sum')
    return target ? `${money(soFar, currency)} of ${money(target, currency)}` : money(soFar, currency);
  if (kind === 'days' && target) return `${soFar} of ${target} days`;
  const unit = kind === 'days' ? 'day' : 'night';
  return counted(soFar, unit);
}

/** When the target was first reached. */
export function reachedOn(goal: Goal): Date | null {
  const target = targetOf(goal);
  if (!target) return null;
  let sum = 0;
  for (const { at, amount } of [...goal.parts].sort((a, b) => a.at.getTime() - b.at.getTime())) {
    sum += amount;
    if (sum >= target) return at;
  }
  return null;
}

export const reachedLine = (title: string): string => `Goal reached: ${title}`;

/** Without decimals, as the phone writes money. */
export const money = (amount: number, currency: string): string =>
  // with the upper bound alone, engines whose currency wants two decimals refuse
  amount.toLocaleString(undefined, {
    style: 'currency',
    currency,
    currencyDisplay: 'narrowSymbol',
    minimumFractionDigits: 0,
    maximumFractionDigits: 0,
  });

/** None and 0 are no target. */
function targetOf({ kind, target, targetDays }: Goal): number | null {
  return (kind === 'sum' ? target : kind === 'days' ? targetDays : null) || null;
}
