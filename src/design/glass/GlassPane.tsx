/*
 * Draws glass that shows the moving ground behind it, bent and blurred, by running the ground's
 * own colours, size and time through a second shader. A pane takes the ground's handle from
 * context, measures both views on the UI thread and passes its offset to the shader along with the
 * ground's time. Following runs only while the ground is awake and the page reports moves. The
 * pane's clock is fed only while the two overlap, so a pane out of sight keeps its last uniforms.
 */
import { type ReactNode, useContext, useEffect } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, {
  measure,
  useAnimatedReaction,
  useAnimatedRef,
  useDerivedValue,
  useFrameCallback,
  useSharedValue,
} from 'react-native-reanimated';
import { onMoves } from '@/platform/screen/pageMoves';
import { MovingShader } from '@/platform/pictures/skia';
import type { Uniforms } from '@/platform/pictures/skia.types';
import { GlassBackdrop } from './GlassBackdrop';
import type { GlassLook } from './groundColours';
import { GroundContext, type GroundHandle } from './groundContext';
import { GROUND, PANE_SKSL } from './groundShader';
import { fittingRadii } from './radii';
import { shaderColour } from './shaderColour';
import { useLaidOut } from './useLaidOut';

type Props = {
  look: GlassLook;
  radius: number;
  /** A shadow, for `boxShadow`. */
  drop?: string;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

/** A piece of glass over a moving ground, for places where `useHasGround` says that there is one. */
export function GlassPane({ look, radius, drop, style, children }: Props) {
  return (
    <Animated.View style={[{ borderRadius: radius, boxShadow: drop }, style]}>
      <PaneLayer look={look} radius={radius} />
      {children}
    </Animated.View>
  );
}

/** What lies behind the children of a pane: the ground as the glass bends and blurs it. */
export function PaneLayer({ look, radius }: Pick<Props, 'look' | 'radius'>) {
  // Without a ground around it this draws nothing. The split into two components lets the hooks of
  // `PaneOver` count on a handle.
  const ground = useContext(GroundContext);
  return ground && <PaneOver ground={ground} look={look} radius={radius} />;
}

function PaneOver({ ground, look, radius }: { ground: GroundHandle } & Pick<Props, 'look' | 'radius'>) {
  const { width, height, onLayout } = useLaidOut();
  const { ref, time, origin } = useFollowed(ground);
  // The two colours must be converted for the shader, while the other values of the look go in as
  // they are.
  const { tint, line, ...numbers } = look;
  const pane = {
    ...ground.colours,
    ...numbers,
    tint: shaderColour(tint),
    line: shaderColour(line),
    size: [width, height],
    radius: fittingRadii([radius, radius, radius, radius], width, height)[0],
  };
  const { size } = ground;
  // Size, time and origin are read inside the worklet, so a frame or a scroll updates the shader
  // without a React render.
  const uniforms = useDerivedValue((): Uniforms => ({
    ...pane,
    res: size.get(),
    time: time.get(),
    origin: origin.get(),
  }));
  // Shown in place of the shader. It clips itself, because a pane's parent does not hide its
  // overflow and the blur is a rectangle.
  const flat = (
    <View style={[StyleSheet.absoluteFill, { borderRadius: radius, overflow: 'hidden' }]}>
      <GlassBackdrop radius={radius} />
    </View>
  );
  return (
    <Animated.View
      ref={ref}
      style={styles.layer}
      onLayout={onLayout}
      aria-hidden
      importantForAccessibility="no-hide-descendants"
      collapsable={false}
    >
      <MovingShader source={PANE_SKSL} uniforms={uniforms} otherwise={flat} />
    </Animated.View>
  );
}

/** Where a pane is on its ground, and the ground's time as long as the two overlap: out of sight nothing is drawn. */
function useFollowed(ground: GroundHandle) {
  const ref = useAnimatedRef<View>();
  // Each pane has its own copy of the time, which can stop while the ground's runs on.
  const time = useSharedValue(GROUND.still);
  const origin = useSharedValue([0, 0]);
  const isOver = useSharedValue(false);
  const { ref: groundRef, time: groundTime, awake } = ground;
  // Created inactive; the effect below switches it. A view that cannot be measured yet leaves the
  // last origin as it was, and shifts of a quarter or less are dropped so that they cause no
  // redraw. Overlap is judged by height alone: a pane 80 high at y = -79 is still over the ground,
  // at -80 it is not.
  const follow = useFrameCallback(() => {
    const pane = measure(ref);
    const below = measure(groundRef);
    if (!pane || !below) return;
    const x = pane.pageX - below.pageX;
    const y = pane.pageY - below.pageY;
    const [oldX = 0, oldY = 0] = origin.get();
    if (Math.abs(x - oldX) > 0.25 || Math.abs(y - oldY) > 0.25) origin.set([x, y]);
    isOver.set(y + pane.height > 0 && y < below.height);
  }, false);
  useEffect(() => time.set(groundTime.get()), []); // later it is told only while it is in sight
  // Null while out of sight: the ground's ticks then change nothing here. On return the time jumps
  // straight to the ground's.
  useAnimatedReaction(
    () => (isOver.get() ? groundTime.get() : null),
    (now) => {
      if (now !== null) time.set(now);
    },
  );
  // What `onMoves` returns is the cleanup, so a ground that falls asleep ends the subscription.
  useEffect(() => (awake ? onMoves(follow.setActive) : undefined), [awake]);
  return { ref, time, origin };
}

const styles = StyleSheet.create({ layer: { ...StyleSheet.absoluteFill, pointerEvents: 'none' } });
