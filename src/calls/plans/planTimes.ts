const SOON_MS = 60_000;

/** What can be chosen with one press. */
export const QUICK_TIMES = [
  { key: 'tonight', label: 'Tonight at 20:00' },
  { key: 'tomorrow', label: 'Tomorrow at 19:00' },
  { key: 'sunday', label: 'Sunday at 17:00' },
  { key: 'pick', label: 'Choose a time' },
] as const;

export type TimeWish = {
  choice: (typeof QUICK_TIMES)[number]['key'];
  /** For a time of one's own: how many days ahead, and when on that day. */
  day: number;
  hour: number;
  minute: number;
};

/** When a call is to start, on the phone's own clock. Next Sunday is never today. */
export function startOf({ choice, day, hour, minute }: TimeWish, now: Date): Date {
  const on = (ahead: number, hours: number, minutes = 0) =>
    new Date(now.getFullYear(), now.getMonth(), now.getDate() + ahead, hours, minutes);
  if (choice === 'tonight') return on(0, 20);
  if (choice === 'tomorrow') return on(1, 19);
  if (choice === 'sunday') return on(7 - now.getDay(), 17);
  return on(day, hour, minute);
}

export const isTooSoon = (start: Date, now: Date): boolean => start.getTime() < now.getTime() + SOON_MS;
