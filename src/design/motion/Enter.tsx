import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { Arriving, type Arrival, arrival } from './arrival';
import { type MotionPlan, enter, staggerOf } from './motionTokens';
import { useMotion } from './useMotion';

type Props = {
  /** The place among those that come in together. */
  index?: number;
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
};

/** A view that comes in after those before it. */
export function Enter({ index = 0, children, style }: Props) {
  const plan = useMotion();
  return (
    <Arriving by={plan.reduced ? null : enterAt(plan, index)} style={style}>
      {children}
    </Arriving>
  );
}

/** How `Enter` comes in, for an animated view of one's own: its style is `useArrival(enterAt(plan, index))`. */
export function enterAt(plan: MotionPlan, index = 0, rise = enter.rise): Arrival {
  return arrival(rise * plan.rise, 1, enter.duration, staggerOf(index, plan.stagger), plan.reduced);
}

/** How long the entrance at a position waits. */
export function useStagger(): (index: number) => number {
  const { stagger } = useMotion();
  return (index) => staggerOf(index, stagger);
}
