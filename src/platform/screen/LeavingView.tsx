import Animated, { Keyframe, LinearTransition, ReduceMotion } from 'react-native-reanimated';
import type { LeavingViewProps } from './LeavingView.types';

/** An animated view that fades when it has been removed, and moves when its neighbours come or go. */
export function LeavingView({ fadeMs, moveMs, ...view }: LeavingViewProps) {
  const exiting = fadeMs === undefined ? undefined : fadeOut(fadeMs);
  const layout = moveMs === undefined ? undefined : moveOver(moveMs);
  return <Animated.View exiting={exiting} layout={layout} {...view} />;
}

/** Unlike the library's own fade it takes a view whose opacity has been animated. */
function fadeOut(duration: number) {
  return new Keyframe({ 0: { opacity: 1 }, 100: { opacity: 0 } }).duration(duration).reduceMotion(ReduceMotion.Never);
}

function moveOver(duration: number) {
  return LinearTransition.duration(duration).reduceMotion(ReduceMotion.Never);
}
