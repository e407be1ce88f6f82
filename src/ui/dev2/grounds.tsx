/*
 * Paints what lies behind screens and their headers, with gradients built from the current
 * palette. `ScreenAmbient` is a layer without children that fills the screen behind its content,
 * while the two header grounds wrap the content they carry. In a room, the screen and `HeaderAura`
 * switch to gradients of the room.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { gradient } from '@/design/tokens/dev2Gradients';
import { space } from '@/design/tokens/dev2Scales';
import { backgroundImage } from '@/platform/pictures/backgroundImage';

type AmbientProps = {
  variant?: 'aura' | 'orbs' | 'full';
  /** Of the aura. */
  height?: number;
};

/** The ground behind a whole screen. */
export function ScreenAmbient({ variant = 'aura', height = 320 }: AmbientProps) {
  const palette = useDev2();
  // The room is asked about first, so there `variant` and `height` have no effect and the ground
  // is a fixed 420 high. Elsewhere, whatever is neither 'orbs' nor 'full' ends as the aura.
  return (
    <View aria-hidden style={[styles.screen, { backgroundColor: palette.page }]}>
      {palette.room ? (
        <View style={[styles.top, { height: 420 }, backgroundImage(gradient.roomGround(palette))]} />
      ) : variant === 'orbs' ? (
        <Orbs />
      ) : variant === 'full' ? (
        <View style={[StyleSheet.absoluteFill, backgroundImage(gradient.screenAmbient(palette))]} />
      ) : (
        <View style={[styles.top, { height }, backgroundImage(gradient.headerAura(palette))]} />
      )}
    </View>
  );
}

function Orbs() {
  const { theme, deepA, violetA } = useDev2();
  // Both orbs are about three times as strong in the dark: 0.42 against 0.14, and 0.2 against
  // 0.07.
  const isDark = theme === 'dark';
  return (
    <>
      <View style={[styles.accentOrb, backgroundImage(orb(deepA, isDark ? 0.42 : 0.14))]} />
      <View style={[styles.violetOrb, backgroundImage(orb(violetA, isDark ? 0.2 : 0.07))]} />
    </>
  );
}

/**
 * With `closest-side` the radius is half of a square box, so the orb of 430 has 215 and has faded
 * out at 65% of that, about 140 from its centre. It ends in the same colour at alpha 0, so the
 * glow has no edge.
 */
const orb = (colour: (a: number) => string, a: number) =>
  `radial-gradient(circle closest-side at 50% 50%, ${colour(a)} 0%, ${colour(0)} 65%)`;

type HeaderProps = { children?: ReactNode; style?: StyleProp<ViewStyle> };

/** Carries the header of a screen. */
export function HeaderAura({ children, rounded = false, style }: HeaderProps & { rounded?: boolean }) {
  const palette = useDev2();
  const aura = palette.room ? gradient.roomAura(palette) : gradient.headerAura(palette);
  // The page colour lies under the gradient and fills in where that is clear. Without `rounded`
  // the list holds a `false`, which React Native skips.
  return (
    <View
      style={[
        styles.header,
        rounded && styles.rounded,
        { backgroundColor: palette.page },
        backgroundImage(aura),
        style,
      ]}
    >
      {children}
    </View>
  );
}

/** Carries the header of the home tab. */
export function HomeHeaderGround({ children, style }: HeaderProps) {
  const ground = gradient.homeHeader(useDev2());
  return <View style={[styles.home, backgroundImage(ground), style]}>{children}</View>;
}

/**
 * The orbs begin outside the screen, at -90, -130 and -150, and `overflow` cuts them at its edge.
 * `pointerEvents` keeps this layer from taking presses. In `header`, `overflow` also cuts the
 * children to the rounded corners.
 */
const styles = StyleSheet.create({
  screen: { ...StyleSheet.absoluteFill, overflow: 'hidden', pointerEvents: 'none' },
  top: { position: 'absolute', top: 0, left: 0, right: 0 },
  accentOrb: { position: 'absolute', left: -90, top: -130, width: 430, height: 430 },
  violetOrb: { position: 'absolute', right: -150, top: 330, width: 380, height: 380 },
  header: { paddingHorizontal: space.gutter, paddingBottom: space.g14, overflow: 'hidden' },
  rounded: { borderBottomLeftRadius: 24, borderBottomRightRadius: 24 },
  home: { paddingHorizontal: space.gutter, paddingBottom: space.g8 },
});
