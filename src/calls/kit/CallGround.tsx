import { StyleSheet, View } from 'react-native';
import { Drift } from '@/design/motion';
import { loops } from '@/design/motion/motionTokens';
import { useTheme } from '@/design/theme/ThemeContext';
import type { AccentKey } from '@/design/tokens/accents';
import { alpha } from '@/design/tokens/colourMaths';
import { DEV2_CALL_ROSE } from '@/design/tokens/dev2Colours';
import { type Dev2Palette, sharedPalette } from '@/design/tokens/dev2Palette';
import { backgroundImage } from '@/platform/pictures/backgroundImage';

const { durations, amplitude, sway, over } = loops.callDrift;

/** From the back to the front. Radii and centres are in percent of the ground, across and down. */
const LAYERS = [
  { radii: [80, 50], centre: [30, 100], colour: () => alpha(DEV2_CALL_ROSE, 0.45), up: 1, right: -1 },
  { radii: [80, 60], centre: [90, 55], colour: ({ violetA }: Dev2Palette) => violetA(0.5), up: -1, right: 1 },
  { radii: [90, 60], centre: [20, 15], colour: ({ deepA }: Dev2Palette) => deepA(0.75), up: 1, right: -1 },
];

/** Colours that float slowly behind a call, in the user's accent unless given another. */
export function CallGround({ accent }: { accent?: AccentKey | null }) {
  const own = useTheme();
  const palette = sharedPalette('app', own.theme, accent ?? own.accent);
  return (
    <View style={[styles.ground, { backgroundColor: palette.page }]} aria-hidden>
      {LAYERS.map((layer, index) => (
        <Drift
          key={layer.centre.join()}
          duration={durations[index]}
          amplitude={layer.up * amplitude}
          sway={layer.right * sway}
          style={[styles.layer, backgroundImage(glow(layer, palette))]}
        />
      ))}
    </View>
  );
}

function glow({ radii, centre, colour }: (typeof LAYERS)[number], palette: Dev2Palette): string {
  const shade = colour(palette);
  const size = radii.map((radius) => onLayer(radius)).join(' ');
  const place = centre.map((at) => onLayer(at + over * 100)).join(' ');
  return `radial-gradient(${size} at ${place}, ${shade}, ${alpha(shade, 0)} 65%)`;
}

/** A layer hangs over each edge of the ground, so a percent of it is more. */
const onLayer = (percent: number) => `${(percent / (1 + 2 * over)).toFixed(1)}%`;

const hang = `${-over * 100}%` as const;
const whole = `${100 + over * 200}%` as const;

const styles = StyleSheet.create({
  ground: { ...StyleSheet.absoluteFill, overflow: 'hidden', pointerEvents: 'none' },
  layer: { position: 'absolute', top: hang, left: hang, width: whole, height: whole },
});
