import {
  Children,
  createContext,
  isValidElement,
  type ReactNode,
  useContext,
  useEffect,
  useRef,
  useState,
} from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Arriving, ListIsNew, arrival } from './arrival';
import { row } from './motionTokens';
import { useMotion } from './useMotion';

/** For so long a row takes no press after it has moved: a second tap was meant for the one that stood there before. */
const SETTLING_MS = 500;

const RowsMoved = createContext(false);

/** Whether rows have come or gone just now, other than at the end. */
function useMoved(children: ReactNode): boolean {
  const order = Children.toArray(children)
    .map((child) => isValidElement(child) && child.key)
    .join('\n');
  const [settled, settle] = useState(order);
  useEffect(() => {
    const timer = setTimeout(settle, SETTLING_MS, order);
    return () => clearTimeout(timer);
  }, [order]);
  return !order.startsWith(settled);
}

/** Lets only those of its children arrive that are added later. */
export function MotionList({ children }: { children: ReactNode }) {
  const isNew = useRef(true);
  useEffect(() => {
    isNew.current = false;
  }, []);
  return (
    <ListIsNew value={isNew}>
      <RowsMoved value={useMoved(children)}>{children}</RowsMoved>
    </ListIsNew>
  );
}

type Props = { children: ReactNode; style?: StyleProp<ViewStyle> };

/** A row of a list: it rises in, fades out, and moves when its neighbours come or go. */
export function MotionRow({ children, style }: Props) {
  const plan = useMotion();
  const hasMoved = useContext(RowsMoved);
  return (
    <Arriving
      by={plan.reduced ? null : arrival(row.rise * plan.rise, 1, row.enterMs, 0)}
      fadeMs={row.exitMs}
      moveMs={plan.travel ? row.layoutMs : undefined}
      style={[style, hasMoved && styles.settling]}
    >
      {children}
    </Arriving>
  );
}

const styles = StyleSheet.create({ settling: { pointerEvents: 'none' } });
