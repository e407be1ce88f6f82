import { Keyframe, LinearTransition, ReduceMotion } from 'react-native-reanimated';

// For the `exiting` and `layout` of animated views. Both run whatever the phone's setting: who attaches them decides.

/** Fades a view out that has been removed. Unlike the library's own fade it takes one that has arrived. */
export function fadeOut(duration: number) {
  return new Keyframe({ 0: { opacity: 1 }, 100: { opacity: 0 } }).duration(duration).reduceMotion(ReduceMotion.Never);
}

/** Lets a view move when its neighbours come or go. */
export function moveOver(duration: number) {
  return LinearTransition.duration(duration).reduceMotion(ReduceMotion.Never);
}
