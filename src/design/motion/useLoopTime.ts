import { useEffect } from 'react';
import { type SharedValue, useFrameCallback, useSharedValue } from 'react-native-reanimated';
import { useAwake } from './useAwake';
import { useMotion } from './useMotion';

type Loop = {
  /** The time some ms later; a worklet. */
  tick: (t: number, dtMs: number) => number;
  /** The time that shows while loops are off. */
  still: number;
  /** Stops the clock where it is. */
  paused?: boolean;
};

/** What drifts this slowly looks the same in half as many frames. */
const STEP_MS = 30;

/** How far the loop of a shader or a drawing is, counted on the interface thread as long as anybody can see the screen. */
export function useLoopTime({ tick, still, paused = false }: Loop): SharedValue<number> {
  const { loops } = useMotion();
  const runs = useAwake() && loops && !paused;
  const time = useSharedValue(still);
  const passed = useSharedValue(0);
  const clock = useFrameCallback(({ timeSincePreviousFrame }) => {
    const ms = passed.get() + (timeSincePreviousFrame ?? 0);
    passed.set(ms < STEP_MS ? ms : 0);
    if (ms >= STEP_MS) time.set(tick(time.get(), ms));
  }, false);
  useEffect(() => {
    if (!loops) time.set(still);
    clock.setActive(runs);
  }, [loops, runs]);
  return time;
}
