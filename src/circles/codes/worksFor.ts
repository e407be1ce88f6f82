import { useServerTime } from '@/backend/client/useServerTime';
import { leftClock } from '@/clock';

/** How long a code is still good for; `left` is what `useLeft` answers. */
export const worksFor = (left: string | null): string => (left ? `Works for ${left} more` : 'Works for 10 minutes');

/** The time left until a moment of the backend's clock, as in 9:41. It draws the calling view again every second. */
export function useLeft(until: number | null): string | null {
  const now = useServerTime(until !== null);
  return until === null ? null : leftClock(until - now);
}

/** The words alone, to stand in a text. What shows them need not be drawn anew every second. */
export const TimeLeft = ({ until }: { until: number | null }) => worksFor(useLeft(until));
