/*
 * Draws the light that shows who is speaking, as borders inside a rectangular tile or as outlines
 * around a hexagon. Both stack the same three lines, from wide and faint to narrow and solid, and
 * both fade through one shared opacity. The light lies over its content without taking room or
 * presses.
 */
import { type ReactNode, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import Svg, { Polygon } from 'react-native-svg';
import { springTo } from '@/design/motion/classic/springs';
import { useStill } from '@/design/motion/reducedMotion';
import { alpha } from '@/design/tokens/colourMaths';
import { hex, radius as corner } from '@/design/tokens/sizes';

type Speaking = { on: boolean; colour: string };

/** From the faintest to the line itself. */
const LINES = [
  { width: 12, alpha: 0.1 },
  { width: 6, alpha: 0.24 },
  { width: 2.5, alpha: 1 },
];
/**
 * As far as the widest line reaches beyond the gap. It has to grow with that line, or the drawing
 * would cut off its outer edge.
 */
const REACH = 12;

/** Lights up along the edge of a tile, inside it, while its person speaks. */
export function SpeakingRing({ on, colour, radius = corner.md }: Speaking & { radius?: number }) {
  return (
    <Animated.View style={[styles.over, useLight(on)]} aria-hidden>
      {LINES.map(({ width, alpha: a }) => (
        <View
          key={width}
          style={[styles.over, { borderWidth: width, borderRadius: radius, borderColor: alpha(colour, a) }]}
        />
      ))}
    </Animated.View>
  );
}

/** A hexagon of this width, with a light around it while its person speaks. */
export function SpeakingHex({ on, colour, size, children }: Speaking & { size: number; children: ReactNode }) {
  const height = Math.round(size * hex.ratio);
  // At least 4, so small avatars keep a visible gap. Size 28 gives max(4, 1) = 4, size 100 gives
  // 5. With size 72 the gap is 4, the spill 16 and the drawing 104 wide.
  const gap = Math.max(4, Math.round(size * 0.05));
  const spill = gap + REACH;
  const around = { left: -spill, top: -spill, width: size + 2 * spill, height: height + 2 * spill };
  return (
    <View style={{ width: size, height }}>
      {children}
      <Animated.View style={[styles.around, around, useLight(on)]} aria-hidden>
        <Svg width={around.width} height={around.height}>
          {LINES.map(({ width, alpha: a }) => (
            <Polygon
              key={width}
              points={outline(size, height, gap + (a < 1 ? width / 2 : 0), spill)}
              fill="none"
              stroke={alpha(colour, a)}
              strokeWidth={width}
              strokeLinejoin="round"
            />
          ))}
        </Svg>
      </Animated.View>
    </View>
  );
}

/** The corners of a hexagon that lies this far outside the avatar, in a drawing that spills over it. */
function outline(width: number, height: number, out: number, spill: number): string {
  // With width 72, spill 16 and out 4, share 0 lands at 12 and share 1 at 92, while the avatar
  // itself spans 16 to 88. The faint lines are moved out by half their width, so they begin at the
  // gap and grow outwards.
  const at = (share: number, side: number) => (spill - out + share * (side + 2 * out)).toFixed(2);
  return hex.points.map(([x, y]) => `${at(x, width)},${at(y, height)}`).join(' ');
}

function useLight(on: boolean) {
  const still = useStill();
  // Starts at its final value, so somebody who is already speaking when the tile appears is lit
  // without a fade.
  const light = useSharedValue(on ? 1 : 0);
  useEffect(() => light.set(springTo(on ? 1 : 0, 'settle', 0, still)), [on, still]);
  return useAnimatedStyle(() => ({ opacity: light.get() }));
}

const styles = StyleSheet.create({
  over: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  around: { position: 'absolute', pointerEvents: 'none' },
});
