import { useTick } from '@/design/theme/useTick';

/** The time. The view is drawn again every half minute, and when the day changes. */
export function useNow(): Date {
  const midnight = new Date(useTick()).setHours(24, 0, 0, 0);
  return new Date(useTick(midnight));
}
