/*
 * Paints the backgrounds that lie behind people pages: a flat colour, gradients of light over it,
 * and two blurred-looking glows on top. `peopleGround` only builds the CSS gradient text, so it
 * can serve without the components. `PeopleGround` and `DeepGround` choose colours and strengths
 * from the palette and leave the layering and clipping to `Ground`.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { alpha } from '@/design/tokens/colourMaths';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { Glow } from './Glow';

/** Light that falls on the page colour, for `backgroundImage`. */
export function peopleGround({ theme, page, accentA, deepA, violetA }: Dev2Palette): string {
  // Fades to the page's own colour at zero strength, reached at 60% of the radius, so the light
  // ends without an edge.
  const clear = `${alpha(page, 0)} 60%`;
  if (theme === 'light') return `radial-gradient(110% 60% at 100% 0%, ${accentA(0.14)}, ${clear})`;
  // CSS paints the first gradient of a list on top.
  return [
    `radial-gradient(110% 60% at 100% 0%, ${deepA(0.5)}, ${clear})`,
    `radial-gradient(80% 50% at 0% 25%, ${violetA(0.2)}, ${clear})`,
  ].join(', ');
}

/** The ground of most people pages. */
export function PeopleGround() {
  const palette = useDev2();
  return (
    <Ground color={palette.page} light={peopleGround(palette)}>
      <Glow size={430} color={palette.deepA(palette.theme === 'dark' ? 0.42 : 0.15)} style={styles.upperLeft} />
      <Glow size={380} color={palette.violetA(0.2)} style={styles.lowerRight} />
    </Ground>
  );
}

/** The ground of pages that show glass and big words. */
export function DeepGround() {
  const palette = useDev2();
  const isDark = palette.theme === 'dark';
  // In the dark theme the deep colour stands without gradients; in the light theme this falls back
  // to the page colour and its usual light.
  return (
    <Ground color={isDark ? palette.pageDeep : palette.page} light={isDark ? undefined : peopleGround(palette)}>
      <Glow size={420} color={isDark ? palette.deepA(0.55) : alpha(palette.page, 0.55)} style={styles.upperLeft} />
      <Glow size={360} color={palette.violetA(0.22)} style={styles.right} />
    </Ground>
  );
}

/**
 * Without `light` the style entry is `false`, which React Native skips.
 */
function Ground({ color, light, children }: { color: string; light?: string; children: ReactNode }) {
  return (
    <View style={[styles.ground, { backgroundColor: color }, light !== undefined && backgroundImage(light)]}>
      {children}
    </View>
  );
}

/**
 * The glows are placed partly beyond the edges, and `overflow: 'hidden'` cuts them there.
 */
const styles = StyleSheet.create({
  ground: { ...StyleSheet.absoluteFill, overflow: 'hidden' },
  upperLeft: { top: -170, left: -180 },
  lowerRight: { top: '52%', right: -170 },
  right: { top: '30%', right: -180 },
});
