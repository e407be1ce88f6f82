import { useEffect } from 'react';
import { type SharedValue, useSharedValue } from 'react-native-reanimated';
import { timing } from '@/design/motion/animations';
import { useStill } from '@/design/motion/reducedMotion';
import { motion } from '@/design/tokens/motion';

/** A progress from 0 to 1 that begins where it is, and from then on runs to each new value in that many ms. */
export function useShownShare(share: number, duration: number): SharedValue<number> {
  const still = useStill();
  const shown = useSharedValue(share);
  useEffect(() => shown.set(still ? share : timing(share, duration, motion.easeOut)), [share, still]);
  return shown;
}
