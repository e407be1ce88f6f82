import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle, View } from 'react-native';
import { minuteClock } from '@/clock';
import { useDev2 } from '@/design/theme/Dev2Scope';
import { DText, type DTextProps } from '@/design/type/DText';
import { faceOf } from '@/design/type/face';
import { SplitHeadline } from '@/design/type/headings';
import { errInk, ink } from './inks';

type OTProps = Omit<DTextProps, 's'> & {
  size: number;
  /** The line height; 1.35 times the size when it isn't given. */
  lh?: number;
  center?: boolean;
};

/** A text of any size. */
export function OT({ size, lh = Math.round(size * 1.35), weight = '400', center, style, ...rest }: OTProps) {
  return (
    <DText {...rest} weight={weight} style={[{ fontSize: size, lineHeight: lh }, center && styles.centred, style]} />
  );
}

type HeadlineProps = {
  lead: string;
  tail: string;
  /** 38, 36 or 30. */
  size?: number;
  center?: boolean;
  numberOfLines?: number;
  style?: StyleProp<TextStyle>;
};

const lineHeights = new Map([
  [38, 41],
  [36, 39],
  [30, 33],
]);

/** Begins light and ends in semibold. */
export function ObHeadline({ size = 38, style, ...rest }: HeadlineProps) {
  const known = lineHeights.has(size) ? size : 30;
  return (
    <SplitHeadline
      {...rest}
      size={known}
      color={ink(useDev2())}
      style={[{ lineHeight: lineHeights.get(known) }, style]}
    />
  );
}

type BodyProps = { children: ReactNode; center?: boolean; alpha?: number; mt?: number };

export function ObBody({ children, center, alpha = 0.7, mt = 8 }: BodyProps) {
  return (
    <OT size={14} lh={21} center={center} color={useDev2().over(alpha)} style={{ marginTop: mt }}>
      {children}
    </OT>
  );
}

/** What matters in a body text, such as the address that a code went to. */
export function ObStrong({ children }: { children: ReactNode }) {
  return <Text style={[faceOf('600'), { color: ink(useDev2()) }]}>{children}</Text>;
}

/** Screen readers say it when it comes up, an error at once. */
export function ObNote({ children, error = false }: { children: ReactNode; error?: boolean }) {
  const palette = useDev2();
  return (
    <OT
      size={13}
      lh={20}
      center
      color={error ? errInk(palette) : palette.over(0.7)}
      accessibilityLiveRegion={error ? 'assertive' : 'polite'}
    >
      {children}
    </OT>
  );
}

export function StoryBody({ children }: { children: ReactNode }) {
  return (
    <OT size={13.5} lh={20} color={useDev2().body}>
      {children}
    </OT>
  );
}

export function StoryHint({ children }: { children: ReactNode }) {
  return (
    <OT size={12} lh={17} center color={useDev2().over(0.7)}>
      {children}
    </OT>
  );
}

/** How long until another code can be asked for. */
export function ResendIn({ seconds }: { seconds: number }) {
  return (
    <OT size={13} lh={18} center tabular color={useDev2().over(0.7)}>
      {`Resend code in ${minuteClock(seconds)}`}
    </OT>
  );
}

/** What is wrong and what helps, beside the pill that does it. */
export function FixWords({ title, note }: { title: string; note: string }) {
  const palette = useDev2();
  return (
    <View style={styles.fix}>
      <OT size={14} lh={19} weight="600" color={ink(palette)}>
        {title}
      </OT>
      <OT size={12} lh={17} color={palette.over(0.66)}>
        {note}
      </OT>
    </View>
  );
}

const styles = StyleSheet.create({ centred: { textAlign: 'center' }, fix: { flex: 1, minWidth: 0 } });
