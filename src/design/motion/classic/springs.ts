import { Easing, ReduceMotion, withSpring } from 'react-native-reanimated';
import { motion } from '@/design/tokens/motion';
import { springing } from '../animations';
import { prefersReducedMotion } from '../reducedMotion';

export const easeOut = Easing.bezier(...motion.easeOut);

/** The same curve as a plain function of the progress. */
export const easeOutFn = Easing.bezierFn(...motion.easeOut);

type SpringName = keyof typeof motion.springs;

/** A spring that takes this long, in ms, and doesn't swing over. */
export function spring(duration: number = motion.standard, velocity = 0) {
  return { duration, dampingRatio: 1, velocity };
}

/** What to set an animated value to, for it to come to rest at the target. */
export function settle(target: number, duration?: number, velocity?: number): number {
  return prefersReducedMotion() ? target : springing(target, spring(duration, velocity));
}

export function springOf(name: SpringName, velocity = 0) {
  'worklet';
  return { ...motion.springs[name], velocity };
}

/** For a gesture, on the interface thread: what a finger has moved always comes back, however little the user wants to move. */
export function settling(target: number): number {
  'worklet';
  return withSpring(target, { ...springOf('settle'), reduceMotion: ReduceMotion.Never });
}

/** The same as `settle` with a named spring. */
export function springTo(target: number, name: SpringName, velocity = 0, still = prefersReducedMotion()): number {
  return still ? target : springing(target, springOf(name, velocity));
}
