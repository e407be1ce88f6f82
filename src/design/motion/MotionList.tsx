import { type ReactNode, useEffect, useRef } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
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

type Props = { children: ReactNode; style?: StyleProp<ViewStyle> };

/** A row of a list: it rises in, fades out, and moves when its neighbours come or go. */
export function MotionRow({ children, style }: Props) {
  const plan = useMotion();
  return (
    <Arriving
      by={plan.reduced ? null : arrival(row.rise * plan.rise, 1, row.enterMs, 0)}
      fadeMs={row.exitMs}
      moveMs={plan.travel ? row.layoutMs : undefined}
      style={style}
    >
      {children}
    </Arriving>
  );
}
