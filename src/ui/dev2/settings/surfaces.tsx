/*
 * Draws the boxes that settings are laid out in: single cards, a highlighted box and a group of
 * lined rows. Each reads its colours through useDev2 when it renders, so they follow the scope
 * around them. A caller's style stands last in each list and wins over the defaults.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { GlassBackdrop } from '@/design/glass/GlassBackdrop';
import { skinLook, withoutEdge } from '@/design/glass/skinLook';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { alpha } from '@/design/tokens/colourMaths';
import { gradient } from '@/design/tokens/dev2Gradients';
import { radius } from '@/design/tokens/dev2Scales';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { blocksOf } from '../../blocks';
import { EmphasisCard } from '../heroCards';

type Props = { children?: ReactNode; style?: StyleProp<ViewStyle> };

type CardProps = Props & {
  /** Tinted with the accent. */
  wash?: boolean;
  /** An outline, for what isn't there yet. */
  dashed?: boolean;
  warn?: boolean;
  pad?: number;
  gap?: number;
};

export function Card({ children, wash = false, dashed = false, warn = false, pad = 16, gap = 12, style }: CardProps) {
  const palette = useDev2();
  const { accent, accentA, warning } = palette;
  // Any of the three flags adds a border of width 1. Its colour is the warning's whenever warn is
  // set, even together with wash or dashed.
  const isEdged = wash || dashed || warn;
  // Dashed beats wash: with both set, the card gets neither the accent fill nor the glass. The
  // glass lies before the children, so that they are painted over it.
  return (
    <View
      style={[
        styles.glass,
        { padding: pad, gap },
        isEdged && { borderWidth: 1, borderColor: warn ? alpha(warning, 0.3) : accentA(0.35) },
        wash && !dashed && { backgroundColor: accent.wash },
        dashed && styles.dashed,
        style,
      ]}
    >
      {!wash && !dashed && (
        <GlassBackdrop radius={radius.lg} look={warn ? withoutEdge(skinLook(palette)) : undefined} />
      )}
      {children}
    </View>
  );
}

/** Holds the main setting of a page. */
export function HeroBox({ children, style }: Props) {
  const palette = useDev2();
  const boxShadow = `inset 0 1px 0 ${palette.over(0.07)}, 0 12px 30px ${palette.deepA(0.2)}`;
  return (
    <EmphasisCard glow={false} style={[{ boxShadow }, style]}>
      <View style={[styles.glow, backgroundImage(gradient.glow(palette, 0.26))]} />
      {children}
    </EmphasisCard>
  );
}

/** Rows on one piece of glass, with lines between them. Rows that are left out leave no line behind. */
export function Group({ children, style }: Props) {
  const palette = useDev2();
  // Each row but the first carries the line as its own top border, so three rows show two lines.
  // The index counts the blocks that blocksOf returns, not the children as passed.
  return (
    <View style={[styles.glass, style]}>
      <GlassBackdrop radius={radius.lg} />
      {blocksOf(children).map((row, i) => (
        <View key={row.key} style={i > 0 && [styles.line, { borderColor: palette.hair.soft }]}>
          {row}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  glass: { borderRadius: radius.lg, overflow: 'hidden' },
  dashed: { borderStyle: 'dashed' },
  glow: { position: 'absolute', right: -40, top: -60, width: 180, height: 180, pointerEvents: 'none' },
  line: { borderTopWidth: 1 },
});
