import { type ReactNode, useEffect, useRef } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { FadeOut, LinearTransition, ReduceMotion } from 'react-native-reanimated';
import { Arriving, ListIsNew, arrival } from './arrival';
import { row } from './motionTokens';
import { useMotion } from './useMotion';

/** Lets only those of its children arrive that are added later. */
export function MotionList({ children }: { children: ReactNode }) {
  const isNew = useRef(true);
  useEffect(() => {
    isNew.current = false;
  }, []);
  return <ListIsNew value={isNew}>{children}</ListIsNew>;
}

const leaving = FadeOut.duration(row.exitMs).reduceMotion(ReduceMotion.Never);
const moving = LinearTransition.duration(row.layoutMs).reduceMotion(ReduceMotion.Never);

type Props = { children: ReactNode; style?: StyleProp<ViewStyle> };

/** A row of a list: it rises in, fades out, and moves when its neighbours come or go. */
export function MotionRow({ children, style }: Props) {
  const plan = useMotion();
  return (
    <Arriving
      by={plan.reduced ? null : arrival(row.rise * plan.rise, 1, row.enterMs, 0)}
      exiting={leaving}
      layout={plan.travel ? moving : undefined}
      style={style}
    >
      {children}
    </Arriving>
  );
}
