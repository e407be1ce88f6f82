/*
 * Draws a wandering background with a shader and shares what glass needs to draw the same
 * background again. One handle with the clock, the size, the view and the converted colours goes
 * both to the canvas here and, through context, to the panes below it. Layout writes the size into
 * a shared value, from which the uniforms follow without a render.
 */
import type { ReactElement, ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { useAnimatedRef, useDerivedValue, useSharedValue } from 'react-native-reanimated';
import { onLaidOut } from '@/design/motion/onLaidOut';
import { useAwake } from '@/design/motion/useAwake';
import { MovingShader, useShaderState } from '@/platform/pictures/skia';
import type { Uniforms } from '@/platform/pictures/skia.types';
import type { GroundColours } from './groundColours';
import { GroundContext, type GroundHandle } from './groundContext';
import { GROUND, GROUND_SKSL, PANE_SKSL, groundTick } from './groundShader';
import { useLoopTime } from '@/design/motion/useLoopTime';
import { shaderColour } from './shaderColour';

type Props = {
  colours: GroundColours;
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  /** Puts the ground somewhere else, as into a blur stage. Only what it answers is drawn. */
  place?: (canvas: ReactElement) => ReactNode;
};

/** Soft lights and stripes that wander slowly behind a screen. Glass on it shows them blurred. */
export function MovingGround({ colours, children, style, place }: Props) {
  const awake = useAwake();
  // `still` is for the clock alone; the remaining constants go to the shader as uniforms.
  const { still, ...steps } = GROUND;
  const time = useLoopTime({ tick: groundTick, still });
  // True while the pane shader is still loading; only a definite absence makes it false.
  const takesPanes = useShaderState(PANE_SKSL) !== 'absent';
  const size = useSharedValue([0, 0]);
  const ref = useAnimatedRef<View>();
  const { page, glowA, glowB, stripe, shade, fade } = colours;
  const uniforms = {
    ...steps,
    page: shaderColour(page),
    glowA: shaderColour(glowA),
    glowB: shaderColour(glowB),
    stripe: shaderColour(stripe),
    shade: shaderColour(shade),
    fade,
  };
  // The panes get the very uniforms the ground draws with, so the two pictures cannot differ in
  // colour or step.
  const handle = { time, size, ref, colours: uniforms, awake, takesPanes };
  // Comes before the children, which therefore lie on top. With `place` the canvas goes wherever
  // that puts it, and neither `children` nor `style` is used.
  const canvas = <GroundCanvas handle={handle} />;
  return (
    <GroundContext value={handle}>
      {place ? (
        place(canvas)
      ) : (
        <View style={[{ flex: 1, backgroundColor: page }, style]}>
          {canvas}
          {children}
        </View>
      )}
    </GroundContext>
  );
}

function GroundCanvas({ handle }: { handle: GroundHandle }) {
  const { time, size, ref, colours } = handle;
  // The size is [0, 0] until the first layout.
  const uniforms = useDerivedValue((): Uniforms => ({ ...colours, res: size.get(), time: time.get() }));
  return (
    <Animated.View
      ref={ref}
      style={styles.canvas}
      onLayout={onLaidOut(({ width, height }) => size.set([width, height]))}
      aria-hidden
      importantForAccessibility="no-hide-descendants"
      collapsable={false}
    >
      <MovingShader source={GROUND_SKSL} uniforms={uniforms} />
    </Animated.View>
  );
}

const styles = StyleSheet.create({ canvas: { ...StyleSheet.absoluteFill, pointerEvents: 'none' } });
