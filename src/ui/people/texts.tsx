/*
 * Draws the pieces of text that pages, sheets, cards and forms share, from headlines down to small
 * notes. Apart from BigName and CodeText, the components take colours from useDev2 and choose
 * among them by their flags. Where a caller's style is put in a list with the styles from here, it
 * comes last and so wins. Optional parts are left out altogether when empty, so they leave no gap.
 */
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View } from 'react-native';
import { CountRoll } from '@/design/motion';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { space } from '@/design/tokens/dev2Scales';
import { DText } from '@/design/type/DText';
import { Kicker, SplitHeadline } from '@/design/type/headings';
import { useFittingLine } from '@/platform/screen/fittingLine';
import { onDeepInk } from './inks';
import { pgap } from './pgap';

type HeadlineProps = {
  lead: string;
  /** Ends the headline, in semibold. */
  tail?: string;
  sub?: string;
  /** On a deep page. */
  big?: boolean;
  centre?: boolean;
};

export function Headline({ lead, tail, sub, big = false, centre = false }: HeadlineProps) {
  const palette = useDev2();
  // Both !!sub and the size follow simple switches: an empty sub becomes false, so no bare string
  // lands in the View, and a big headline is 38 instead of 36 and takes its colour from onDeepInk.
  return (
    <View style={big && styles.big}>
      <SplitHeadline
        lead={lead}
        tail={tail}
        size={big ? 38 : 36}
        center={centre}
        color={big ? onDeepInk(palette).strong : undefined}
      />
      {!!sub && (
        <DText color={palette.body} style={[styles.sub, centre && styles.centred]}>
          {sub}
        </DText>
      )}
    </View>
  );
}

type BigNameProps = { children: ReactNode; size?: number; centre?: boolean; style?: StyleProp<TextStyle> };

/** A person's or a circle's name as a title. */
export function BigName({ children, size = 26, centre = false, style }: BigNameProps) {
  // The line height follows the size, so 26 gives 32. A caller that changes fontSize through style
  // instead of size keeps the old line height.
  return (
    <DText
      s="title.sheet"
      accessibilityRole="header"
      numberOfLines={2}
      style={[{ fontSize: size, lineHeight: size + 6 }, centre && styles.centred, style]}
    >
      {children}
    </DText>
  );
}

type SectionTitleProps = {
  title: string;
  count?: number;
  /** Nothing stands above it. */
  first?: boolean;
};

export function SectionTitle({ title, count, first = false }: SectionTitleProps) {
  const { faint } = useDev2();
  // A count of 0 is left out just like a missing one. The !! matters: a plain 0 would be handed to
  // the View as a bare number, which React Native doesn't allow outside a Text.
  return (
    <View style={[styles.section, !first && styles.apart]}>
      <DText s="section" accessibilityRole="header" style={styles.fill}>
        {title}
      </DText>
      {!!count && <CountRoll value={count} s="meta" color={faint} />}
    </View>
  );
}

/** What a card says under its title. */
export function CardBody({ children, width = 260 }: { children: ReactNode; width?: number }) {
  // The top margin hangs on the exact width: 250 takes pgap.note, while the default 260 or any
  // other number takes pgap.foot.
  const { muted } = useDev2();
  return (
    <DText
      s="body.sm"
      color={muted}
      aria-live="polite"
      style={[styles.cardBody, { maxWidth: width, marginTop: width === 250 ? pgap.note : pgap.foot }]}
    >
      {children}
    </DText>
  );
}

type SaidProps = { children?: ReactNode; error?: boolean; centre?: boolean; style?: StyleProp<TextStyle> };

/** How a form or a card is doing. Takes no room while there is nothing to say. */
export function Said({ children, error = false, centre = false, style }: SaidProps) {
  const { warning, faint } = useDev2();
  // This has to stay below useDev2, because hooks must run in the same order on every render, also
  // when there is nothing to say. Besides null and undefined it catches an empty string and false.
  if (!children) return null;
  // An error is announced at once, cutting into other speech; other news waits its turn.
  return (
    <DText
      s="last"
      color={error ? warning : faint}
      aria-live={error ? 'assertive' : 'polite'}
      style={[centre && styles.centred, style]}
    >
      {children}
    </DText>
  );
}

export function FinePrint({ children, centre = false }: { children: ReactNode; centre?: boolean }) {
  const { faint } = useDev2();
  return (
    <DText s="chip" color={faint} style={[styles.finePrint, centre && styles.centred]}>
      {children}
    </DText>
  );
}

type PKickerProps = {
  children: ReactNode;
  /** In the accent's text colour. */
  text?: boolean;
  /** Faint, whatever else is asked for. */
  plain?: boolean;
  style?: StyleProp<TextStyle>;
};

export function PKicker({ children, text = false, plain = false, style }: PKickerProps) {
  const { faint, accent } = useDev2();
  // Plain is tested first, so it wins when text is set too. With neither, the undefined leaves the
  // colour to Kicker.
  return (
    <Kicker color={plain ? faint : text ? accent.text : undefined} style={style}>
      {children}
    </Kicker>
  );
}

/** At the right end of a row. */
export function RowTag({ children }: { children: ReactNode }) {
  const { faint } = useDev2();
  return (
    <DText s="small" color={faint}>
      {children}
    </DText>
  );
}

/** A code to be read and typed. It keeps its place while there is none yet. */
export function CodeText({ code, label }: { code?: string | null; label: string }) {
  // The props from useFittingLine are spread first, so the role, label and style after them win. A
  // null, missing or empty code becomes a space, which keeps the line's height.
  return (
    <DText s="code" {...useFittingLine()} role="group" accessibilityLabel={label} style={styles.code}>
      {code || ' '}
    </DText>
  );
}

/**
 * The fill style lets a long section title shrink and wrap beside its count: with minWidth 0 it
 * may become narrower than its longest word.
 */
const styles = StyleSheet.create({
  big: { marginTop: 18, marginHorizontal: 24 },
  sub: { marginTop: pgap.lead },
  centred: { textAlign: 'center' },
  section: { flexDirection: 'row', alignItems: 'baseline', gap: space.g12 },
  apart: { marginTop: space.sectionTop },
  fill: { flex: 1, minWidth: 0 },
  cardBody: { alignSelf: 'center', textAlign: 'center', fontSize: 13.5, lineHeight: 20 },
  finePrint: { lineHeight: 17 },
  code: { letterSpacing: 3 },
});
