/*
 * Builds lists of rows on glass, along with placeholders for rows still to come. GlassRow turns
 * its flags into a look and an end part and gives both to the shared Row together with the press
 * handler. Each row draws the rule beneath itself and knows nothing of its neighbours, so the
 * caller has to mark the last one. Colours come from useChatx, and a larger font scale gives
 * values more room.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, useWindowDimensions, View, type ViewStyle } from 'react-native';
import { Shimmer } from '@/design/motion';
import { radius, space } from '@/design/tokens/dev2Scales';
import { dev2Text } from '@/design/type/dev2Text';
import { DText } from '@/design/type/DText';
import { heldMenu } from '@/platform/keys/heldMenu';
import { GlassCard } from '@/ui/dev2/cards';
import type { Icon } from '@/ui/icon';
import { Row } from '@/ui/parts/Row';
import { useChatx } from './chatx';
import { type GlyphName, XGlyph } from './XGlyph';

/**
 * A name wins over children when both are given. danger tints the named sign alone, since children
 * bring their own colour.
 */
type RowIconProps = {
  name?: GlyphName;
  danger?: boolean;
  fill?: string;
  /** In place of a named sign. */
  children?: ReactNode;
};

/** The tile at the start of a row. */
export function RowIcon({ name, danger = false, fill, children }: RowIconProps) {
  const chatx = useChatx();
  return (
    <View style={[styles.icon, { backgroundColor: fill ?? chatx.p.sunken }]}>
      {name ? <XGlyph name={name} color={danger ? chatx.danger : chatx.p.body} /> : children}
    </View>
  );
}

/** An icon of another kit in such a tile. */
export function AppIcon({ icon: Glyph, danger = false }: { icon: Icon; danger?: boolean }) {
  // The danger flag of RowIcon would not reach a child, so the colour is settled here and given to
  // the glyph directly.
  const chatx = useChatx();
  return (
    <RowIcon>
      <Glyph size={17} strokeWidth={1.7} color={danger ? chatx.danger : chatx.p.body} />
    </RowIcon>
  );
}

type RowProps = {
  icon?: ReactNode;
  label: string;
  sub?: string;
  /**
   * Left out only when undefined: an empty string still draws its box, though the spoken label
   * skips it.
   */
  value?: string;
  /** The value stands out. */
  strong?: boolean;
  chevron?: boolean;
  /** A small chevron after the value. */
  valueChevron?: boolean;
  /** A switch or a tag at the end. */
  right?: ReactNode;
  /**
   * Colours the label and nothing else in the row; the icon needs its own danger flag, as in a
   * RowIcon.
   */
  danger?: boolean;
  last?: boolean;
  onPress?: () => void;
  /**
   * Goes to heldMenu with the fixed words "Show it in the chat", so it suits only rows whose long
   * press does that.
   */
  onLongPress?: () => void;
  accessibilityLabel?: string;
};

/**
 * The flags left in row are read one by one and not spread, so a new prop has no effect until it
 * is used here.
 */
export function GlassRow({ icon, label, sub, value, right, onPress, onLongPress, last = false, ...row }: RowProps) {
  const chatx = useChatx();
  const { p, quiet } = chatx;
  // Any scale above 1 lifts the two-line limit on the value and lets it take the full width
  // instead of half, so that large text is not cut off.
  const isLarge = useWindowDimensions().fontScale > 1;
  const look = {
    box: [styles.row, !last && [styles.ruled, { borderColor: p.hair.soft }]],
    title: [dev2Text('bubble'), styles.label, { color: row.danger ? chatx.danger : p.text }],
    detail: [dev2Text('chip'), styles.sub, { color: quiet }],
  };
  // The default label joins what is there: "Birthday" with the value "3 May" is read as "Birthday,
  // 3 May". What stands in right is not part of it, so a tag has to be repeated in
  // accessibilityLabel. whole depends on right alone, whether or not the row can be pressed.
  return (
    <Row
      look={look}
      icon={icon}
      title={label}
      detail={sub}
      end={
        <>
          {value !== undefined && (
            <View style={[styles.value, isLarge && styles.wide]}>
              <DText
                s="last"
                color={row.strong ? p.body : quiet}
                numberOfLines={isLarge ? undefined : 2}
                style={styles.figures}
              >
                {value}
              </DText>
              {row.valueChevron && <XGlyph name="chevron" size={14} color={chatx.chevron} />}
            </View>
          )}
          {right}
          {row.chevron && <XGlyph name="chevron" size={16} color={chatx.chevron} />}
        </>
      }
      whole={!right}
      label={row.accessibilityLabel ?? [label, sub, value].filter(Boolean).join(', ')}
      {...heldMenu(onLongPress, 'Show it in the chat')}
      onPress={onPress}
    />
  );
}

/**
 * The style goes to the card as a whole. The card itself has no padding, so the rules run to its
 * edges and the rows bring their own space.
 */
type ListProps = { children?: ReactNode; style?: StyleProp<ViewStyle> };

/** Rows on one piece of glass. */
export const GlassList = ({ children, style }: ListProps) => (
  <GlassCard padding={0} style={style}>
    {children}
  </GlassCard>
);

/** A word at the end of a row. */
export function RowTag({ children }: { children: string }) {
  const { p } = useChatx();
  return (
    <DText s="small" color={p.accent.text}>
      {children}
    </DText>
  );
}

/** Stands where rows will be. */
export const LoadingRows = ({ rows = 3, top = 12 }: { rows?: number; top?: number }) => (
  <View accessible role="group" accessibilityLabel="Loading" style={{ marginTop: top, gap: space.g12 }}>
    {Array.from({ length: rows }, (_row, index) => (
      <Shimmer key={index} height={52} radius={radius.lg} />
    ))}
  </View>
);

/**
 * The icon's width of 34 is also that of the box around MemberHex, which keeps labels in line
 * where both kinds of row meet; change the two together.
 */
const styles = StyleSheet.create({
  icon: { width: 34, height: 34, alignItems: 'center', justifyContent: 'center', borderRadius: radius.tile },
  row: { gap: space.g12, minHeight: 44, paddingVertical: space.g14, paddingHorizontal: space.g16 },
  ruled: { borderBottomWidth: 1 },
  label: { lineHeight: 20 },
  sub: { marginTop: 2, lineHeight: 17 },
  value: { flexDirection: 'row', alignItems: 'center', gap: space.g4, flexShrink: 1, maxWidth: '50%' },
  wide: { maxWidth: '100%' }, // what is long stands below the label then
  figures: { flexShrink: 1, textAlign: 'right', fontVariant: ['tabular-nums'] },
});
