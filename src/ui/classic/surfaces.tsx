/*
 * Draws the bordered surfaces that page content sits on: `Card` for free content and `Group` for
 * rows. Both start from one shared border and corner style and take their colours from the theme
 * at render. The caller's `style` comes last in each, so it overrides what was set before.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import { shadowFor } from '@/design/tokens/shadows';
import { control, radius } from '@/design/tokens/sizes';
import { blocksOf } from '../blocks';

type CardProps = {
  children?: ReactNode;
  /** Tinted with the accent, and lifted. */
  hero?: boolean;
  /** For a place that is still empty. */
  dashed?: boolean;
  pad?: number;
  gap?: number;
  style?: StyleProp<ViewStyle>;
};

/**
 * The two flags combine. With both, the card keeps the accent border and the shadow of `hero`,
 * while `dashed` makes the ground transparent and the border dashed, so the wash isn't seen.
 */
export function Card({ children, hero = false, dashed = false, pad = 16, gap = 12, style }: CardProps) {
  const { c } = useTheme();
  const ground = hero ? c['gold.wash'] : c['bg.raised'];
  const edge = dashed ? c['rule.strong'] : c.rule;
  return (
    <View
      style={[
        styles.surface,
        { padding: pad, gap, backgroundColor: dashed ? 'transparent' : ground },
        { borderColor: hero ? c['gold.wash.rule'] : edge },
        hero && shadowFor('card'),
        dashed && styles.dashed,
        style,
      ]}
    >
      {children}
    </View>
  );
}

/** Rows on one surface, with lines between them. */
export function Group({ children, style }: { children?: ReactNode; style?: StyleProp<ViewStyle> }) {
  const { c } = useTheme();
  // The line belongs to the top of each row but the first, so three rows get two lines. `blocksOf`
  // must leave out empty children first, or a line would be drawn for nothing.
  return (
    <View style={[styles.surface, styles.group, { backgroundColor: c['bg.raised'], borderColor: c.rule }, style]}>
      {blocksOf(children).map((row, i) => (
        <View key={row.key} style={i > 0 && [styles.line, { borderColor: c.rule }]}>
          {row}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  surface: { borderWidth: control.hairline, borderRadius: radius.xl },
  dashed: { borderStyle: 'dashed' },
  group: { overflow: 'hidden' },
  line: { borderTopWidth: control.hairline },
});
