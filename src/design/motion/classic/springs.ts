import { Easing, ReduceMotion, withSpring } from 'react-native-reanimated';
import { motion } from '@/design/tokens/motion';
import { springing } from '../animations';
import { prefersReducedMotion } from '../reducedMotion';

/** The ease-out curve as a plain function of the progress. */
export const easeOutFn = Easing.bezierFn(...motion.easeOut);

export type SpringName = keyof typeof motion.springs;

function springOf(name: SpringName, velocity = 0) {
  'worklet';
  return { ...motion.springs[name], velocity };
}

/** For a gesture, on the interface thread: what a finger has moved always comes back, however little the user wants to move. */
export function settling(target: number): number {
  'worklet';
  return withSpring(target, { ...springOf('settle'), reduceMotion: ReduceMotion.Never });
}

/** What to set an animated value to, for it to come to rest at the target. */
export function springTo(target: number, name: SpringName, velocity = 0, still = prefersReducedMotion()): number {
  return still ? target : springing(target, springOf(name, velocity));
}
