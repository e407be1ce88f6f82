import { createContext, useContext, useLayoutEffect, useState } from 'react';
import { Easing, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { LeavingView } from '@/platform/screen/LeavingView';
import type { LeavingViewProps } from '@/platform/screen/LeavingView.types';
import { type Curve, after, timing } from './animations';
import { curve } from './motionTokens';

/** How a view comes in: where it begins, and when. */
export type Arrival = {
  fromOpacity: number;
  fromScale: number;
  rise: number;
  duration: number;
  delay: number;
  curve: Curve;
};

/** How a view fades in while it rises and grows into place; at once when motion is reduced. */
export function arrival(rise: number, fromScale: number, duration: number, delay: number, reduced = false): Arrival {
  const time = reduced ? { duration: 0, delay: 0 } : { duration, delay };
  return { fromOpacity: 0, fromScale, rise, ...time, curve: curve.settle };
}

/** True while a list draws for the first time. What is in it then doesn't arrive. */
export const ListIsNew = createContext<{ current: boolean }>({ current: false });

/** The first frame already shows something: who waits for a message would wait for one more. */
const FRAME_MS = 17;
const LINEAR: Curve = [0, 0, 1, 1];

/**
 * The style that lets an animated view arrive. It plays once, when the component first shows, by hand: the animation
 * library's own entrances leave a view in the browser with a fixed place and size, and without the focus.
 */
export function useArrival({ fromOpacity, fromScale, rise, duration, delay, curve: by }: Arrival) {
  const begun = delay > 0 || duration <= FRAME_MS ? 0 : FRAME_MS / duration;
  const progress = useSharedValue(duration > 0 ? begun : 1);
  const [eased] = useState(() => Easing.bezierFn(...by));
  useLayoutEffect(() => {
    // Before the first frame, or it would stand still for one.
    if (duration > 0) progress.set(after(delay, timing(1, duration * (1 - begun), LINEAR)));
  }, []);
  return useAnimatedStyle(() => {
    const left = 1 - eased(progress.get());
    return {
      opacity: 1 - (1 - fromOpacity) * left,
      transform: [{ translateY: rise * left }, { scale: 1 - (1 - fromScale) * left }],
    };
  });
}

type Props = LeavingViewProps & {
  /** None stands there at once. Only what it is when the view first shows counts. */
  by: Arrival | null;
};

/** A view that arrives, unless it is part of a list that draws for the first time. */
export function Arriving({ by, ...view }: Props) {
  const list = useContext(ListIsNew);
  const [entrance] = useState(() => (list.current ? null : by));
  return entrance ? <Moving by={entrance} {...view} /> : <LeavingView {...view} />;
}

function Moving({ by, style, ...view }: Props & { by: Arrival }) {
  const motion = useArrival(by);
  // Nested, or the library warns that a way out takes over the opacity. That is what it is for.
  return <LeavingView {...view} style={[style, [[motion]]]} />;
}
