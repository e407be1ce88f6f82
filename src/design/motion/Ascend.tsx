import type { ReactNode } from 'react';
import Animated from 'react-native-reanimated';
import { useArrival } from './arrival';
import { curve, loops } from './motionTokens';
import { useMotion } from './useMotion';

const { grow, halo } = loops;

/** Grows a little into place. */
export function Grow({ children, delay = 0 }: { children: ReactNode; delay?: number }) {
  const plan = useMotion();
  const growing = useArrival({
    fromOpacity: 1,
    fromScale: grow.from,
    rise: 0,
    duration: plan.travel ? grow.duration : 0,
    delay,
    curve: curve.settle,
  });
  return <Animated.View style={growing}>{children}</Animated.View>;
}

/** Comes up like a halo. The size is that of what comes. */
export function Ascend({ children, size }: { children: ReactNode; size: number }) {
  const plan = useMotion();
  const rising = useArrival({
    fromOpacity: 0,
    fromScale: halo.fromScale,
    rise: size * halo.rise,
    duration: plan.travel ? halo.duration : 0,
    delay: halo.delay,
    curve: curve.settle,
  });
  return <Animated.View style={rising}>{children}</Animated.View>;
}
