import { useEffect, useRef } from 'react';
import { type SharedValue, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { motion } from '@/design/tokens/motion';
import { inSequence, timing } from '../animations';
import { shakeOffsets } from '../maths';
import { prefersReducedMotion, useStill } from '../reducedMotion';
import { useTurnedOn } from '../useTurnedOn';
import { springTo } from './springs';

/** A scale that pops whenever the value changes to a true one, and when pops come back while it is true. */
export function usePopScale(trigger: unknown): SharedValue<number> {
  const still = useStill();
  const scale = useSharedValue(1);
  const last = useRef({ trigger, still });
  useEffect(() => {
    const isFirst = trigger === last.current.trigger && still === last.current.still;
    last.current = { trigger, still };
    if (isFirst || !trigger || still) return;
    const up = timing(motion.popScale, motion.pop / 2, motion.easeOut);
    scale.set(inSequence(up, springTo(1, 'release', 0, false)));
  }, [trigger, still]);
  return scale;
}

/** A style that pops its view in the same way. */
export function usePop(trigger: unknown) {
  const scale = usePopScale(trigger);
  return useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));
}

export function shake(offset: SharedValue<number>, still = prefersReducedMotion()) {
  const steps = shakeOffsets(motion.shakeDistance);
  const stepMs = motion.shake / steps.length;
  offset.set(still ? 0 : inSequence(...steps.map((step) => timing(step, stepMs, motion.easeOut))));
}

/** A style that shakes its view each time the value turns true. */
export function useShake(on: unknown) {
  const still = useStill();
  const offset = useSharedValue(0);
  useTurnedOn(Boolean(on), () => shake(offset, still));
  return useAnimatedStyle(() => ({ transform: [{ translateX: offset.get() }] }));
}
