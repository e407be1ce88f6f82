/*
 * Draws the surfaces that a screen's content stands on, and the heading over a group of them.
 * Colours are read from the theme on each render, while fixed sizes sit in the stylesheet at the
 * end. The list is the plain card without padding, so a change to the card reaches both; the
 * emphasised surface builds its own box and shares only the border and corners. On all three
 * surfaces the caller's style comes last and wins.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { gradient } from '@/design/tokens/dev2Gradients';
import { radius } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { backgroundImage } from '@/platform/pictures/backgroundImage';
import { useCouplesInk } from './couplesInk';

type EmphasisLook = 'lift' | 'today' | 'flat';

type EmphasisProps = { children: ReactNode; padding?: number; look?: EmphasisLook; style?: StyleProp<ViewStyle> };

/** What matters most on a screen. */
export function RoomEmphasis({ children, padding = 18, look = 'lift', style }: EmphasisProps) {
  const p = useDev2();
  const { light } = useCouplesInk();
  // Inset, one pixel down and without blur: a hairline along the inside of the top edge.
  const edge = `inset 0 1px 0 ${p.over(0.08)}`;
  // The look is a key into this table. Flat has no glow, and its null is what keeps the glow view
  // from being drawn. On a light ground lift gives up its drop shadow, so there it differs from
  // today only in the glow: 180 wide at 0.3 against 170 at 0.28.
  const { shadow, glow } = {
    lift: { shadow: light ? edge : `${edge}, 0 12px 30px rgba(0,0,0,0.25)`, glow: { size: 180, a: 0.3 } },
    today: { shadow: edge, glow: { size: 170, a: 0.28 } },
    flat: { shadow: undefined, glow: null },
  }[look];
  return (
    <View
      style={[
        styles.card,
        styles.clipped,
        { padding, backgroundColor: p.hero[1], borderColor: p.accentA(0.35), boxShadow: shadow },
        backgroundImage(gradient.hero(p)),
        style,
      ]}
    >
      {glow && (
        <View
          style={[styles.glow, { width: glow.size, height: glow.size }, backgroundImage(gradient.glow(p, glow.a))]}
        />
      )}
      {children}
    </View>
  );
}

type CardProps = { children: ReactNode; padding?: number; r?: number; style?: StyleProp<ViewStyle> };

export function RoomCard({ children, padding = 16, r = radius.lg, style }: CardProps) {
  const { raised, hair } = useDev2();
  const ground = { padding, borderRadius: r, backgroundColor: raised, borderColor: hair.base };
  // The ground follows the shared card style so that a radius passed as `r` replaces the one set
  // there.
  return <View style={[styles.card, ground, style]}>{children}</View>;
}

/** Rows on one surface. */
export function RoomList({ children, style }: Pick<CardProps, 'children' | 'style'>) {
  // Without padding the rows reach the border, so the clipping is needed to keep them inside the
  // rounded corners.
  return (
    <RoomCard padding={0} style={[styles.clipped, style]}>
      {children}
    </RoomCard>
  );
}

type SectionProps = {
  title: string;
  /** What can be done with the whole section; both or neither. */
  action?: string;
  onAction?: () => void;
  /** A few quiet words in place of an action. */
  aside?: string;
  top?: number;
};

/**
 * The action is drawn only when it has both its words and its handler, and then it wins over an
 * aside. If either is missing the aside takes the place, and without one the title stands alone.
 */
export function RoomSection({ title, action, onAction, aside, top = 28 }: SectionProps) {
  const { muted } = useDev2();
  const { word } = useCouplesInk();
  return (
    <View style={[styles.section, { marginTop: top }]}>
      <DText s="section" accessibilityRole="header" numberOfLines={2} style={styles.title}>
        {title}
      </DText>
      {action && onAction ? (
        <Press accessibilityRole="button" hitSlop={{ top: 16, bottom: 11 }} onPress={onAction}>
          <DText s="last" color={word}>
            {action}
          </DText>
        </Press>
      ) : aside ? (
        <DText s="last" color={muted}>
          {aside}
        </DText>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { borderWidth: 1, borderRadius: radius.lg },
  clipped: { overflow: 'hidden' },
  glow: { position: 'absolute', right: -40, top: -60, pointerEvents: 'none' },
  section: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between', gap: 12 },
  title: { flexShrink: 1, minWidth: 0 },
});
