/*
 * Draws four grounds for content: a raised card, a glass card, a card washed with the accent, and
 * a dashed row. Three of them turn the current palette into inline styles at render, while the
 * glass one hands its drawing to `Glass`. The caller's `style` comes last in every list, so it
 * overrides the padding and colours set before it.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Glass } from '@/design/glass/Glass';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { gradient } from '@/design/tokens/dev2Gradients';
import { radius, space } from '@/design/tokens/dev2Scales';
import { shadow } from '@/design/tokens/dev2Shadows';
import { backgroundImage } from '@/platform/pictures/backgroundImage';

export type CardProps = { children?: ReactNode; padding?: number; style?: StyleProp<ViewStyle> };

export function Card({ children, padding = space.cardPad, style }: CardProps) {
  const palette = useDev2();
  const ground = { backgroundColor: palette.raised, boxShadow: shadow.edge(palette), padding };
  return <View style={[styles.card, ground, style]}>{children}</View>;
}

/** The usual padding is a little wider at the sides. */
export function GlassCard({ children, padding = space.cardPad, blur = 18, style }: CardProps & { blur?: number }) {
  // The choice goes by value, so a caller who passes `space.cardPad` outright gets the wider sides
  // too. Another number, 0 included, holds on all four sides.
  const paddingHorizontal = padding === space.cardPad ? space.cardPadX : padding;
  // `flatten` merges nested styles and gives undefined when there are none, hence the fallback. A
  // radius written as text, such as '50%', isn't passed on to the glass, which then gets
  // `radius.lg`.
  const { borderRadius } = StyleSheet.flatten(style) ?? {};
  // The default blur of 18 reaches the glass as 45.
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
export function WashCard({ children, padding = space.g16, strong = false, style }: CardProps & { strong?: boolean }) {
  const palette = useDev2();
  const ground = { padding, backgroundColor: palette.raised, borderColor: palette.accentA(strong ? 0.35 : 0.25) };
  return (
    <View style={[styles.edged, ground, backgroundImage(gradient.wash(palette, strong ? 0.5 : 0.45)), style]}>
      {children}
    </View>
  );
}

/** An outline around things in a row, for what isn't there yet. */
export function DashedRow({
  children,
  padding = space.cardPad,
  accent = false,
  style,
}: CardProps & { accent?: boolean }) {
  const palette = useDev2();
  const borderColor = accent ? palette.accent.rule : palette.hair.dash;
  return <View style={[styles.dashed, { padding, borderColor }, style]}>{children}</View>;
}

const styles = StyleSheet.create({
  card: { borderRadius: radius.card },
  edged: { borderRadius: radius.lg, borderWidth: 1, overflow: 'hidden' },
  dashed: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.g12,
    borderRadius: radius.card,
    borderWidth: 1,
    borderStyle: 'dashed',
  },
});
