const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;

export type DarkKey = '1h' | 'till' | 'today' | 'back';

/** How long somebody can pause sharing. */
export const DARK_FOR: readonly { key: DarkKey; label: string }[] = [
  { key: '1h', label: '1 hour' },
  { key: 'till', label: 'Till 18:00' },
  { key: 'today', label: 'Rest of today' },
  { key: 'back', label: '24 hours' },
];

export function darkUntilFor(key: DarkKey, now: Date): Date {
  const inAnHour = new Date(now.getTime() + HOUR_MS);
  if (key === '1h') return inAnHour;
  if (key === 'back') return new Date(now.getTime() + DAY_MS);
  if (key === 'till') {
    const today = timeOn(now, 0, 18);
    return today > now ? today : timeOn(now, 1, 18);
  }
  const midnight = timeOn(now, 0, 23, 59);
  return midnight > inAnHour ? midnight : inAnHour;
}

/** Some days later by the phone's calendar, whatever the clocks do in between. */
const timeOn = (now: Date, days: number, hour: number, minute = 0): Date =>
  new Date(now.getFullYear(), now.getMonth(), now.getDate() + days, hour, minute);

/** The length that a link asks for, by its key or as the one that ends nearest to so many hours from now. */
export function darkKeyFrom(params: { for?: string; hours?: string }, now: Date): DarkKey {
  const named = DARK_FOR.find(({ key }) => key === params.for);
  if (named) return named.key;
  const hours = Number(params.hours);
  if (!Number.isFinite(hours) || hours <= 0) return 'till';
  const wanted = now.getTime() + hours * HOUR_MS;
  const missOf = (key: DarkKey) => Math.abs(darkUntilFor(key, now).getTime() - wanted);
  return DARK_FOR.map(({ key }) => key).reduce((best, key) => (missOf(key) < missOf(best) ? key : best));
}
