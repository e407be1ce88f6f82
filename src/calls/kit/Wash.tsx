/*
 * Paints a themed gradient behind its children. An SVG draws the gradient at its angle, and a
 * second layer over the lower 35% fades into the last colour. That way the lower edge has one
 * solid colour even when the gradient runs at a slant.
 */
import { type ReactNode, useId } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Svg, { Defs, LinearGradient, Rect, Stop } from 'react-native-svg';
import { useTheme } from '@/design/theme/ThemeContext';
import { alpha } from '@/design/tokens/colourMaths';
import { type wash, washFor } from '@/design/tokens/washes';
import { backgroundImage } from '@/platform/pictures/backgroundImage';

type Props = { name?: keyof typeof wash; style?: StyleProp<ViewStyle>; children?: ReactNode };

/** A still gradient behind a whole screen, which ends in one solid colour. */
export function Wash({ name = 'header', style, children }: Props) {
  const { colours, stops, angle } = washFor(name, useTheme().theme);
  // `useId` may put signs such as colons into its value, which could break the `url(#…)` reference
  // below. Letters and digits are enough to keep it apart.
  const id = useId().replace(/[^a-z\d]/gi, ''); // a page has one space of names for all its drawings
  const last = colours.at(-1) ?? '';
  return (
    <View style={style}>
      <Svg width="100%" height="100%" style={[styles.drawing]} aria-hidden>
        <Defs>
          <LinearGradient id={id} gradientUnits="userSpaceOnUse" {...ends(angle)}>
            {colours.map((colour, index) => (
              <Stop key={stops[index]} offset={stops[index]} stopColor={colour} />
            ))}
          </LinearGradient>
        </Defs>
        <Rect width="100%" height="100%" fill={`url(#${id})`} />
      </Svg>
      <View style={[styles.foot, backgroundImage(`linear-gradient(to bottom, ${alpha(last, 0)}, ${last})`)]} />
      {children}
    </View>
  );
}

/** 180 degrees run from top to bottom. */
function ends(angle: number) {
  // Turned by 90 degrees because cosine and sine count from the right. For 180, `a` is 90 degrees,
  // so the line runs from (50%, 0%) to (50%, 100%). For 90 it runs from (0%, 50%) to (100%, 50%).
  const a = ((angle - 90) * Math.PI) / 180;
  const at = (share: number) => `${(50 + 50 * share).toFixed(2)}%`;
  return { x1: at(-Math.cos(a)), y1: at(-Math.sin(a)), x2: at(Math.cos(a)), y2: at(Math.sin(a)) };
}

const styles = StyleSheet.create({
  drawing: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  foot: { position: 'absolute', left: 0, right: 0, bottom: 0, height: '35%', pointerEvents: 'none' },
});
