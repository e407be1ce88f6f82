import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Glass } from '@/design/glass/Glass';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { gradient } from '@/design/tokens/dev2Gradients';
import type { Dev2Palette } from '@/design/tokens/dev2Palette';
import { radius, space } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import { backgroundImage } from '@/platform/backgroundImage';

type Props = { children?: ReactNode; padding?: number; style?: StyleProp<ViewStyle> };

export function Card({ children, padding = space.cardPad, style }: Props) {
  const { raised } = useDev2();
  return <View style={[styles.card, { backgroundColor: raised, padding }, style]}>{children}</View>;
}

/** The usual padding is a little wider at the sides. */
export function GlassCard({ children, padding = space.cardPad, blur = 18, style }: Props & { blur?: number }) {
  const paddingHorizontal = padding === space.cardPad ? space.cardPadX : padding;
  const { borderRadius } = StyleSheet.flatten(style) ?? {};
  return (
    <Glass
      radius={typeof borderRadius === 'number' ? borderRadius : radius.lg} // the glass draws its own corners
      blur={blur * 2.5}
      style={[{ paddingVertical: padding, paddingHorizontal }, style]}
    >
      {children}
    </Glass>
  );
}

/** A card with the accent in its corner. */
export function WashCard({ children, padding = space.g16, strong = false, style }: Props & { strong?: boolean }) {
  const palette = useDev2();
  const ground = { padding, backgroundColor: palette.raised, borderColor: palette.accentA(strong ? 0.35 : 0.25) };
  return (
    <View style={[styles.edged, ground, backgroundImage(gradient.wash(palette, strong ? 0.5 : 0.45)), style]}>
      {children}
    </View>
  );
}

/** The card that matters most on its screen. */
export function EmphasisCard({ children, padding = space.g18, glow = true, style }: Props & { glow?: boolean }) {
  const palette = useDev2();
  return (
    <View style={[styles.edged, { padding, borderColor: palette.accentA(0.26) }, heroGround(palette), style]}>
      {glow && <View style={[styles.glow, backgroundImage(gradient.glow(palette))]} />}
      {children}
    </View>
  );
}

export function HeroCard({ children, padding = space.g18, style }: Props) {
  const palette = useDev2();
  return <View style={[styles.hero, { padding }, heroGround(palette), style]}>{children}</View>;
}

function heroGround(palette: Dev2Palette): ViewStyle {
  return {
    backgroundColor: palette.hero[1],
    boxShadow: shadow.hero(palette),
    ...backgroundImage(gradient.hero(palette)),
  };
}

/** An outline around things in a row, for what isn't there yet. */
export function DashedRow({ children, padding = space.cardPad, accent = false, style }: Props & { accent?: boolean }) {
  const palette = useDev2();
  const borderColor = accent ? palette.accent.rule : palette.hair.dash;
  return <View style={[styles.dashed, { padding, borderColor }, style]}>{children}</View>;
}

const styles = StyleSheet.create({
  card: { borderRadius: radius.card },
  edged: { borderRadius: radius.lg, borderWidth: 1, overflow: 'hidden' },
  hero: { borderRadius: radius.lg, overflow: 'hidden' },
  glow: { position: 'absolute', right: -40, top: -60, width: 180, height: 180, pointerEvents: 'none' },
  dashed: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g12,
    borderRadius: radius.card,
    borderWidth: 1,
    borderStyle: 'dashed',
  },
});
