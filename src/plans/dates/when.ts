import { type DayKey, packWhen, parseKey, unpackWhen } from '@/dayKey';
import { dayKey } from '../data/days';
import { whenFrom } from '../data/eventWords';

export type When = { day: DayKey | null; hour: number; minute: number };

const EVENING = { hour: 19, minute: 0 };

/** What the draft of a date says of its time. Older ones name a day of this month alone. */
export function whenIn(draft: string, now: Date): When {
  const old = whenFrom(draft, now);
  const packed = unpackWhen(draft) ?? (old && { day: dayKey(old), hour: old.getHours(), minute: old.getMinutes() });
  return packed ?? { day: null, ...EVENING };
}

/** The draft for a day that the address asks for; none for a day that has passed or never comes. */
export const draftFor = (day: string | undefined, today: DayKey): string | null =>
  day && parseKey(day) && day >= today ? packWhen(day, EVENING.hour, EVENING.minute) : null;
