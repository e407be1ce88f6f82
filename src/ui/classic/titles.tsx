/*
 * Builds the headings of a page out of smaller pieces. `Title` stacks a `Kicker`, a `SplitTitle`
 * and a body text, and leaves out the ones that have no words; `SectionTitle` sets a heading
 * beside a count. Both `SplitTitle` and `SectionTitle` give their text the header role, so that
 * screen readers can find them.
 */
import type { ReactNode } from 'react';
import { Text as PlainText, type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import type { TextVariant } from '@/design/tokens/typeScale';
import { faceOf } from '@/design/type/face';
import { Text } from '@/design/type/Text';
import { Badge } from './Badge';

type TitleProps = {
  lead?: string;
  /** The end of the title, which stands out. */
  strong: string;
  body?: string;
  kicker?: string;
  centre?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** What a page begins with. */
export function Title({ lead, strong, body, kicker, centre = false, style }: TitleProps) {
  const { c } = useTheme();
  // Centring takes two steps: the container centres the text boxes, and this centres the lines
  // within a box once the text wraps. When `centre` is false it is `false`, which style arrays
  // ignore.
  const aligned = centre && styles.centredText;
  return (
    <View style={[styles.title, centre && styles.centred, style]}>
      {!!kicker && (
        <Kicker accent style={aligned}>
          {kicker}
        </Kicker>
      )}
      <SplitTitle lead={lead} strong={strong} variant="display.hero" style={[styles.hero, aligned]} />
      {!!body && (
        <Text color={c['text.body']} style={[styles.body, aligned]}>
          {body}
        </Text>
      )}
    </View>
  );
}

type SplitTitleProps = { lead?: string; strong: string; variant?: TextVariant; style?: StyleProp<TextStyle> };

/**
 * Nests the strong part inside the outer text, so that both flow as one line, wrap together and
 * are read as one heading. The nested text inherits size and colour and changes just the face. The
 * space is added here because `lead` comes without one: "The Sunday" and "runners." give "The
 * Sunday runners."
 */
export function SplitTitle({ lead, strong, variant = 'display.1', style }: SplitTitleProps) {
  return (
    <Text variant={variant} accessibilityRole="header" style={style}>
      {lead ? `${lead} ` : null}
      <PlainText style={faceOf('600')}>{strong}</PlainText>
    </Text>
  );
}

type KickerProps = { children: ReactNode; accent?: boolean; style?: StyleProp<TextStyle> };

/** A small line in capitals over a title. */
export function Kicker({ children, accent = false, style }: KickerProps) {
  const { c } = useTheme();
  return (
    <Text variant="kicker" weight="500" color={c[accent ? 'gold.text' : 'text.faint']} style={[styles.kicker, style]}>
      {children}
    </Text>
  );
}

type SectionTitleProps = { children: ReactNode; count?: number; style?: StyleProp<ViewStyle> };

/**
 * `!!count` matters: a bare 0 would itself be rendered, as a loose number outside any text. With
 * it, 0 and a missing count both show no badge. The heading may shrink, so a long one wraps
 * instead of pushing the badge out.
 */
export function SectionTitle({ children, count, style }: SectionTitleProps) {
  return (
    <View style={[styles.section, style]}>
      <Text variant="display.3" accessibilityRole="header" style={styles.sectionText}>
        {children}
      </Text>
      {!!count && <Badge count={count} />}
    </View>
  );
}

const styles = StyleSheet.create({
  title: { marginTop: 20, gap: 8 },
  centred: { alignItems: 'center' },
  centredText: { maxWidth: '100%', textAlign: 'center' },
  hero: { fontSize: 34, lineHeight: 38 },
  body: { fontSize: 14.5, lineHeight: 22 },
  kicker: { fontSize: 10.5, lineHeight: 14, letterSpacing: 1.2 },
  section: { marginTop: 26, flexDirection: 'row', alignItems: 'center', gap: 8 },
  sectionText: { flexShrink: 1, minWidth: 0 },
});
