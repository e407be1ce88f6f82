import { useLayoutEffect, useRef, useState } from 'react';
import { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { onLaidOut } from './onLaidOut';
import { travel, useMotion } from './useMotion';

/** Where a cell lies in its row. */
export type Frame = { x: number; y: number; width: number; height: number };

/** Smaller differences are the layout's rounding. Following them would never come to an end. */
const SAME = 0.5;

/**
 * A mark that slides from cell to cell with the selection. Each cell takes the handler `onCell(key)` for its layout.
 * Until the selected one is measured (`ready`), it has to be marked in another way.
 */
export function useSlidingPill(activeKey: string | number, adjust?: (cell: Frame) => Frame) {
  const plan = useMotion();
  const [cells, setCells] = useState<Record<string, Frame>>({});
  const isPlaced = useRef(false);
  const x = useSharedValue(0);
  const y = useSharedValue(0);
  const w = useSharedValue(0);
  const h = useSharedValue(0);
  const cell = cells[activeKey];

  // Before the cell stops marking itself, or for a moment nothing would be marked.
  useLayoutEffect(() => {
    if (!cell) return;
    const to = (target: number) => (isPlaced.current ? travel(target, 'slide', plan) : target);
    x.set(to(cell.x));
    y.set(to(cell.y));
    w.set(to(cell.width));
    h.set(to(cell.height));
    isPlaced.current = true;
  }, [cell, plan]);

  const onCell = (key: string | number) =>
    onLaidOut(({ x, y, width, height }) => {
      const measured = { x, y, width, height };
      const frame = adjust?.(measured) ?? measured;
      setCells((known) => (isSame(frame, known[key]) ? known : { ...known, [key]: frame }));
    });
  const style = useAnimatedStyle(() => ({
    position: 'absolute',
    left: 0,
    top: 0,
    width: w.get(),
    height: h.get(),
    transform: [{ translateX: x.get() }, { translateY: y.get() }],
  }));
  return { onCell, style, ready: cell !== undefined, frame: { x, y, w, h } };
}

function isSame(a: Frame, b: Frame | undefined) {
  return (
    b !== undefined && (['x', 'y', 'width', 'height'] as const).every((side) => Math.abs(a[side] - b[side]) < SAME)
  );
}

/** The same as a line along the cell's bottom edge. */
export function useSlidingUnderline(activeKey: string | number, thickness = 2) {
  const { onCell, ready, frame } = useSlidingPill(activeKey);
  const { x, y, w, h } = frame;
  const style = useAnimatedStyle(() => ({
    position: 'absolute',
    left: 0,
    top: 0,
    width: w.get(),
    height: thickness,
    transform: [{ translateX: x.get() }, { translateY: y.get() + h.get() - thickness }],
  }));
  return { onCell, ready, style };
}
