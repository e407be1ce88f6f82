import { useEffect } from 'react';
import { type SharedValue, cancelAnimation, useSharedValue } from 'react-native-reanimated';
import { after, overAndOver, timing } from './animations';
import { type CurveName, curve } from './motionTokens';
import { useAwake } from './useAwake';
import { useMotion } from './useMotion';

type Loop = { duration: number; by: CurveName; delay?: number };

/** A value that goes from 0 to 1 over and over, as long as loops may run. It stops while nobody can see the screen. */
export function useLoop({ duration, by, delay = 0 }: Loop): SharedValue<number> {
  const { loops } = useMotion();
  const isAwake = useAwake();
  const t = useSharedValue(0);
  useEffect(() => {
    if (!isAwake) return;
    t.set(0);
    if (loops) t.set(after(delay, overAndOver(timing(1, duration, curve[by]))));
    return () => cancelAnimation(t);
  }, [loops, isAwake, duration, delay]);
  return t;
}
