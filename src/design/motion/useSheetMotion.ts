import { useEffect, useRef } from 'react';
import { type LayoutChangeEvent, useWindowDimensions } from 'react-native';
import { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { springing, timing } from './animations';
import { curve, sheet, springs } from './motionTokens';
import { timed, travel, useMotion } from './useMotion';

/** How far below the screen's edge a sheet goes, so that its shadow goes too. */
const BEYOND = 40;

/**
 * A bottom sheet that slides in, follows a finger and slides out. Distances and speeds point down.
 * `close` is called once, when the sheet is out of sight, and never when it was removed before; `leave` when it sets out.
 */
export function useSheetMotion(close: () => void, leave?: () => void) {
  const plan = useMotion();
  const { height: screen } = useWindowDimensions();
  const height = useRef(0);
  const offset = useSharedValue(plan.travel ? screen : 0);
  const shade = useSharedValue(plan.travel ? 0 : 1);
  /** On its way out, or removed. */
  const isOver = useRef(false);
  const closed = useRef<ReturnType<typeof setTimeout>>(undefined);
  const latest = useRef({ close, leave });

  useEffect(() => {
    latest.current = { close, leave };
  });
  useEffect(() => {
    isOver.current = false;
    offset.set(travel(0, 'sheet', plan));
    shade.set(timed(1, sheet.scrimMs, plan));
    return () => {
      isOver.current = true;
      clearTimeout(closed.current);
    };
  }, []);

  function dismiss(velocity = 0) {
    if (isOver.current) return;
    isOver.current = true;
    latest.current.leave?.();
    if (!plan.travel) return latest.current.close();
    const away = (height.current || screen) + BEYOND;
    shade.set(timing(0, sheet.closeMs, curve.settle));
    offset.set(
      velocity > 0 ? springing(away, { ...springs.sheet, velocity }) : timing(away, sheet.closeMs, curve.settle),
    );
    closed.current = setTimeout(() => latest.current.close(), sheet.closeMs);
  }

  function release(distance: number, velocity: number) {
    if (isOver.current) return;
    if (distance > sheet.closeAt * height.current || velocity > sheet.closeSpeed) dismiss(velocity);
    else offset.set(travel(0, 'sheet', plan, velocity));
  }

  return {
    panel: useAnimatedStyle(() => ({ transform: [{ translateY: offset.get() }] })),
    scrim: useAnimatedStyle(() => ({ opacity: shade.get() })),
    dismiss,
    follow: (distance: number) => offset.set(distance),
    release,
    onLayout({ nativeEvent }: LayoutChangeEvent) {
      height.current = nativeEvent.layout.height || height.current; // a covered one has none in a browser
    },
    height,
  };
}
