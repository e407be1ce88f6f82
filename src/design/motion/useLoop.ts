import { useEffect } from 'react';
import { type SharedValue, cancelAnimation, useSharedValue } from 'react-native-reanimated';
import { after, overAndOver, timing } from './animations';
import { type CurveName, curve } from './motionTokens';
import { useMotion } from './useMotion';

type Loop = { duration: number; by: CurveName; delay?: number };

/** A value that goes from 0 to 1 over and over, as long as loops may run. */
export function useLoop({ duration, by, delay = 0 }: Loop): SharedValue<number> {
  const { loops } = useMotion();
  const t = useSharedValue(0);
  useEffect(() => {
    t.set(0);
    if (loops) t.set(after(delay, overAndOver(timing(1, duration, curve[by]))));
    return () => cancelAnimation(t);
  }, [loops, duration, delay]);
  return t;
}
