import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { motion } from '@/design/tokens/motion';
import { type Arrival, Arriving } from '../arrival';
import { staggerDelay } from '../maths';
import { useStill } from '../reducedMotion';

export { MotionList as QuietFirst } from '../MotionList';

type Props = { children?: ReactNode; style?: StyleProp<ViewStyle> };

const inPlace: Arrival = {
  fromOpacity: 1,
  fromScale: 1,
  rise: 0,
  duration: motion.standard,
  delay: 0,
  curve: motion.easeOut,
};
const risen: Arrival = { ...inPlace, fromOpacity: 0, rise: motion.enterRise };
const faded: Arrival = { ...inPlace, fromOpacity: 0, duration: motion.crossfade };
const grown: Arrival = { ...inPlace, fromScale: 0.85, duration: motion.pop * 1.5 };

/** Rises in after those before it. */
export function Arrive({ index = 0, ...view }: Props & { index?: number }) {
  const still = useStill();
  const delay = staggerDelay(index, motion.stagger, motion.staggerCap);
  return <Arriving by={still ? null : { ...risen, delay }} {...view} />;
}

/** Fades in when it is shown and out when it is removed. */
export function Crossfade(view: Props) {
  const still = useStill();
  return <Arriving by={still ? null : faded} fadeMs={still ? undefined : motion.crossfade} {...view} />;
}

/** A row of a list: it rises in, fades out, and moves when its neighbours come or go. */
export function ListItem(view: Props) {
  const still = useStill();
  const going = still ? {} : { fadeMs: motion.crossfade, moveMs: motion.standard };
  return <Arriving by={still ? null : risen} {...going} {...view} />;
}

/** Grows into its size. */
export function PopIn(view: Props) {
  const still = useStill();
  return <Arriving by={still ? null : grown} {...view} />;
}
