/*
 * Draws prism light along a ring, a hexagon or a rectangle with one shared shader. Each exported
 * shape turns its measurements into a geometry, and `PrismCanvas` makes uniforms of it, adds a
 * looping time and places the canvas absolutely, so the light takes no room in the layout. An edge
 * without a full size of its own measures the box it fills first.
 */
import { StyleSheet, View } from 'react-native';
import { useDerivedValue } from 'react-native-reanimated';
import { hexHeight, ringFor } from '@/design/shapes/hexagon';
import { MovingShader } from '@/platform/pictures/skia';
import type { Uniforms } from '@/platform/pictures/skia.types';
import { hexToRgb } from './hexToRgb';
import { useLoopTime } from '@/design/motion/useLoopTime';
import {
  DEV2_LIQUID,
  LIQUID,
  type PrismGeometry,
  SHAPE,
  edgeGeometry,
  hexGeometry,
  liquidGeometry,
  nextTime,
} from './prism';
import { LIQUID_SKSL } from './prismShader';
import { useLaidOut } from './useLaidOut';

type Light = {
  /** Stops it where it is. */
  paused?: boolean;
  /** A hex colour mixed into the light. */
  tint?: string;
};

/**
 * The same for all outlines, so the colours are converted once, when the module loads.
 */
const fixed = {
  period: LIQUID.period,
  hlCentre: LIQUID.highlightCentre,
  hlSwing: LIQUID.highlightSwing,
  warm: hexToRgb(DEV2_LIQUID.warm),
  cool: hexToRgb(DEV2_LIQUID.cool),
  rose: hexToRgb(DEV2_LIQUID.rose),
  spec: hexToRgb(DEV2_LIQUID.specular),
};

/** Light as through a prism along an outline. */
function PrismCanvas({ geo, paused = false, tint }: Light & { geo: PrismGeometry }) {
  const time = useLoopTime({ tick: nextTime, still: LIQUID.stillTime, paused });
  const { width, height, left, top } = geo;
  // The fourth number of the tint is its share in the mix. Without a tint all four are 0, since
  // the uniform needs a value either way.
  const prism = {
    ...fixed,
    res: [width, height],
    shape: SHAPE[geo.shape],
    halfSize: [geo.halfX, geo.halfY],
    corner: geo.corner,
    thick: geo.thickness,
    wob: geo.wobble,
    glow: geo.glow,
    twistAmt: geo.twist,
    tint: tint ? [...hexToRgb(tint), LIQUID.tintMix] : [0, 0, 0, 0],
  };
  // Stays above the early return, as hooks must run in each render. The check after it is negated
  // so that a half size of NaN draws nothing too.
  const uniforms = useDerivedValue((): Uniforms => ({ ...prism, time: time.get() }));
  if (!(geo.halfX > 0 && geo.halfY > 0)) return null;
  return (
    <View style={{ position: 'absolute', left, top, width, height, pointerEvents: 'none' }} aria-hidden>
      <MovingShader source={LIQUID_SKSL} uniforms={uniforms} />
    </View>
  );
}

/** Around a circle of this size. */
export function LiquidRing({ size, thickness, ...light }: Light & { size: number; thickness?: number }) {
  return <PrismCanvas geo={liquidGeometry(size, thickness)} {...light} />;
}

type HexProps = Light & { size: number; height?: number; thickness?: number };

/** Around a hexagon of this width. */
export function PrismHex({ size, height = hexHeight(size), thickness = ringFor(size), ...light }: HexProps) {
  // The defaults for height and thickness both follow from the width, and each can be replaced
  // alone.
  return <PrismCanvas geo={hexGeometry(size, height, thickness)} {...light} />;
}

type EdgeProps = Light & { radius: number; width?: number; height?: number; thickness?: number };

/** Around a rectangle with round corners: the parent, unless it is given a size. */
export function PrismEdge({ radius, width, height, thickness, ...light }: EdgeProps) {
  const { onLayout, ...measured } = useLaidOut();
  // Takes both measures or neither: a width without a height is ignored, and the edge fills its
  // parent.
  const given = width !== undefined && height !== undefined ? { width, height } : null;
  // Measured sizes may be 0 before the first layout; the canvas waits until both are positive. A
  // given size draws at once and needs no `onLayout`.
  const size = given ?? measured;
  const place = given ? { position: 'absolute' as const, left: 0, top: 0, ...given } : StyleSheet.absoluteFill;
  return (
    <View style={[place, { pointerEvents: 'none' }]} onLayout={given ? undefined : onLayout} aria-hidden>
      {size.width > 0 && size.height > 0 && (
        <PrismCanvas geo={edgeGeometry(size.width, size.height, radius, thickness)} {...light} />
      )}
    </View>
  );
}
