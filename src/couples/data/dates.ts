import { dayNumber } from '@/dayKey';
import { birthdayLabel, celebratesOn } from '@/account/birthdays/birthdayRules';

/** A day that a couple celebrates each year. */
export type CoupleDate = {
  id: string;
  kind: 'together' | 'wedding' | 'other';
  /** What the two call a day of the kind "other". */
  label: string | null;
  month: number;
  day: number;
  year: number | null;
};

/** A day to keep. The id is that of another day to change; null for a new one. */
export type CoupleDateDraft = Omit<CoupleDate, 'id'> & { id: string | null };

export function coupleDateName({ kind, label }: Pick<CoupleDate, 'kind' | 'label'>): string {
  if (kind === 'together') return 'Together since';
  if (kind === 'wedding') return 'Wedding day';
  return label?.trim() || 'A special day';
}

/** As in "14 February 2019", or "3 March" when the year isn't known. */
export const coupleDateValue = ({ month, day, year }: Pick<CoupleDate, 'month' | 'day' | 'year'>): string =>
  birthdayLabel({ month, day, year }, true);

const LONGEST = 366;

/**
 * How many days it is until a day of the year is celebrated again, by the phone's calendar. With a year that is still to
 * come, until that very day.
 */
export function daysUntil(month: number, day: number, today: Date, year: number | null = null): number {
  const first = year === null ? 0 : dayNumber(new Date(year, month - 1, day)) - dayNumber(today);
  if (first > 0) return first;
  for (let days = 0; days < LONGEST; days++) {
    const then = new Date(today.getFullYear(), today.getMonth(), today.getDate() + days);
    if (celebratesOn(month, day, then.getFullYear(), then.getMonth() + 1, then.getDate())) return days;
  }
  return LONGEST;
}

export function untilLabel(days: number): string {
  if (days <= 0) return 'Today';
  return days === 1 ? 'Tomorrow' : `In ${days} days`;
}

const KINDS = ['together', 'wedding', 'other'];

/** The day they got together, their wedding day, then the others through the year. */
export function sortCoupleDates(dates: readonly CoupleDate[]): CoupleDate[] {
  return [...dates].sort(
    (a, b) =>
      KINDS.indexOf(a.kind) - KINDS.indexOf(b.kind) || a.month - b.month || a.day - b.day || a.id.localeCompare(b.id),
  );
}
