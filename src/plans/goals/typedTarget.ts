import type { GoalKind } from '../data/goals';

/** The backend takes no more. */
const MOST = { sum: 1e12, days: 366 };

/** What the typed text asks for: "1,000,000" is an amount, and "1.5" are 15 days. None where it can't be a target. */
export function typedTarget(kind: GoalKind, text: string): number | null {
  if (kind === 'streak') return null;
  const number = Number(text.replace(kind === 'sum' ? /[^\d.]/g : /\D/g, ''));
  return Number.isFinite(number) && number > 0 ? number : null;
}

export function canSave(title: string, kind: GoalKind, target: number | null): boolean {
  if (!title.trim()) return false;
  return kind === 'streak' || (target !== null && target <= MOST[kind]);
}
