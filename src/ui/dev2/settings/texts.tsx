/*
 * Sets the words of settings pages: headlines, section titles, field names, results, notes and
 * paragraphs. Each component picks a text style and a palette colour and leaves the drawing to
 * DText or the shared headings. Results and failing notes are also marked as live regions, so that
 * a screen reader can speak them when they change.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText } from '@/design/type/DText';
import { Kicker as PageKicker, SplitHeadline } from '@/design/type/headings';

type TitleProps = {
  /** Stands light before the strong part. */
  lead?: string;
  strong: string;
  body?: string;
  kicker?: string;
  style?: StyleProp<ViewStyle>;
};

/** The headline of a page. */
export function Title({ lead = '', strong, body, kicker, style }: TitleProps) {
  const palette = useDev2();
  // An empty string counts as absent for kicker and body, so neither leaves its margin behind.
  return (
    <View style={style}>
      {kicker ? <PageKicker style={styles.aboveTitle}>{kicker}</PageKicker> : null}
      <SplitHeadline lead={lead} tail={strong} />
      {body ? (
        <DText color={palette.body} style={styles.belowTitle}>
          {body}
        </DText>
      ) : null}
    </View>
  );
}

type SectionTitleProps = {
  children: ReactNode;
  sub?: string;
  subLarge?: boolean;
  right?: ReactNode;
  style?: StyleProp<ViewStyle>;
};

/**
 * The title has flexShrink 1 and minWidth 0, so a long one wraps and leaves room for what stands
 * at its right. Only the title has the header role; `right` and `sub` stay outside the heading.
 */
export function SectionTitle({ children, sub, subLarge = false, right, style }: SectionTitleProps) {
  const { faint } = useDev2();
  return (
    <View style={[styles.section, style]}>
      <View style={styles.sectionLine}>
        <DText s="section" accessibilityRole="header" style={styles.shrinking}>
          {children}
        </DText>
        {right}
      </View>
      {sub ? (
        <DText s={subLarge ? 'last' : 'meta'} color={faint} style={styles.belowSection}>
          {sub}
        </DText>
      ) : null}
    </View>
  );
}

type TextProps = { children?: ReactNode; style?: StyleProp<TextStyle> };

/** Names a field or a part of a card. */
export function Kicker({ accent = false, color, ...rest }: TextProps & { accent?: boolean; color?: string }) {
  const palette = useDev2();
  const ink = accent ? palette.accent.text : palette.faint;
  // A given colour wins over both inks, but accent still decides the text style: accent with the
  // colour 'red' gives 'kicker' in red.
  return <DText {...rest} s={accent ? 'kicker' : 'kicker.field'} color={color ?? ink} />;
}

/** How something went, also for those who listen. Nothing while there is nothing to say. */
export function Said({ children, error = false, style }: TextProps & { error?: boolean }) {
  const { warning, body } = useDev2();
  // Any falsy child ends here, so '' and the number 0 show nothing either. The hook stands above
  // this return because hooks must run in the same order on each render.
  if (!children) return null;
  // An error may interrupt what a screen reader is saying, while other news waits for a pause.
  return (
    <DText s="body.sm" color={error ? warning : body} aria-live={error ? 'assertive' : 'polite'} style={style}>
      {children}
    </DText>
  );
}

/** Small print, or why there is nothing else. */
export function Note({ children, centre = false, error, style }: TextProps & { centre?: boolean; error?: boolean }) {
  const { faint } = useDev2();
  // `error` changes only how the note is announced; its colour stays faint.
  return (
    <DText
      s="meta"
      color={faint}
      aria-live={error ? 'assertive' : undefined}
      style={[styles.note, centre && styles.centred, style]}
    >
      {children}
    </DText>
  );
}

/** The last line of a page. */
export function Foot({ children }: { children?: ReactNode }) {
  const { faint } = useDev2();
  return (
    <DText s="small" color={faint} style={[styles.foot, styles.centred]}>
      {children}
    </DText>
  );
}

/** A paragraph, or one that the app gives its word for. */
export function Para({ children, promise = false, style }: TextProps & { promise?: boolean }) {
  const { text, body } = useDev2();
  return (
    <DText s="body.sm" color={promise ? text : body} style={[promise && styles.promise, style]}>
      {children}
    </DText>
  );
}

const styles = StyleSheet.create({
  aboveTitle: { marginBottom: 6 },
  belowTitle: { marginTop: 10 },
  section: { marginTop: 28 },
  sectionLine: { flexDirection: 'row', alignItems: 'baseline', gap: 8 },
  shrinking: { flexShrink: 1, minWidth: 0 },
  belowSection: { marginTop: 6 },
  note: { fontSize: 11.5, lineHeight: 17 },
  centred: { textAlign: 'center' },
  foot: { marginTop: 18 },
  promise: { fontSize: 14, lineHeight: 21 },
});
