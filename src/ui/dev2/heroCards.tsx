/*
 * Draws two cards on one shared gradient ground: one with an accent edge and a glow that can be
 * turned off, the other without either. Both take the palette from `useDev2` and hand it to
 * `heroGround`, so a change there reaches both. The caller's `style` comes last in each list and
 * wins over the ground.
 */
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { gradient } from '@/design/tokens/dev2Gradients';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { radius, space } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import type { CardProps } from './cards';

/** The card that matters most on its screen. */
export function EmphasisCard({ children, padding = space.g18, glow = true, style }: CardProps & { glow?: boolean }) {
  const palette = useDev2();
  return (
    <View style={[styles.edged, { padding, borderColor: palette.accentA(0.26) }, heroGround(palette), style]}>
      {glow && <View style={[styles.glow, backgroundImage(gradient.glow(palette))]} />}
      {children}
    </View>
  );
}

export function HeroCard({ children, padding = space.g18, style }: CardProps) {
  const palette = useDev2();
  return <View style={[styles.hero, { padding }, heroGround(palette), style]}>{children}</View>;
}

/**
 * A function and not part of the stylesheet, because its colours hang on the palette, which is
 * known only while rendering.
 */
function heroGround(palette: Dev2Palette): ViewStyle {
  return {
    backgroundColor: palette.hero[1],
    boxShadow: shadow.hero(palette),
    ...backgroundImage(gradient.hero(palette)),
  };
}

/**
 * The glow is 180 by 180 and stands 40 past the right edge and 60 past the top, so at most 140 by
 * 120 of it shows: `overflow: 'hidden'` on `edged` cuts off the rest.
 */
const styles = StyleSheet.create({
  edged: { borderRadius: radius.lg, borderWidth: 1, overflow: 'hidden' },
  hero: { borderRadius: radius.lg, overflow: 'hidden' },
  glow: { position: 'absolute', right: -40, top: -60, width: 180, height: 180, pointerEvents: 'none' },
});
