import { useTick } from '@/design/theme/useTick';
import { useLight } from '../LightContext';

const clock = () => Date.now();

/**
 * The time by the light clock, in ms, for what a view draws. It draws the view again as `useTick` does, and just after
 * the moment `until` by that same clock.
 */
export function useLightTime(until?: number | null): number {
  'use no memo'; // or the first answer would be kept for as long as the light stays the same
  const ahead = useLight().now().getTime() - clock();
  return useTick(until == null ? null : until - ahead) + ahead;
}
