import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { Press } from '@/design/motion/Press';
import { useDev2 } from '@/design/theme/Dev2Scope';
import type { DTextStyle } from '@/design/tokens/dev2Type';
import { DText, type DTextProps } from './DText';
import { faceOf } from './face';

const headlineStyles = new Map<number, DTextStyle>([
  [44, 'display.xl'],
  [38, 'display.hero'],
  [36, 'display.lg'],
  [30, 'display.md'],
]);

/** How much a headline grows with the phone's font size. It is large already, and a long word has to fit its line. */
const MAX_GROWTH = 1.25;

/** Letters times their size that surely fit on one line, as a share of the screen's width. */
const ONE_LINE = 1.35;

type SplitHeadlineProps = Omit<DTextProps, 's' | 'children'> & {
  lead: string;
  tail?: string;
  /** 44, 38, 36 or 30. */
  size?: number;
  center?: boolean;
};

/** A headline that begins light and ends in semibold. A short end stays on one line. */
export function SplitHeadline({ lead, tail, size = 36, center, style, ...rest }: SplitHeadlineProps) {
  const { fontScale, width } = useWindowDimensions();
  const gap = lead === '' || lead.endsWith(' ') ? '' : ' ';
  const isShort = (tail ?? '').length * size * Math.min(fontScale, MAX_GROWTH) <= ONE_LINE * width;
  const end = isShort ? tail?.replaceAll(' ', '\u00A0') : tail;
  return (
    <DText
      accessibilityRole="header"
      maxFontSizeMultiplier={MAX_GROWTH}
      {...rest}
      s={headlineStyles.get(size)}
      style={[center && { textAlign: 'center' }, style]}
    >
      {lead}
      {end ? <Text style={faceOf('600')}>{gap + end}</Text> : null}
    </DText>
  );
}

/** A small line in capitals over a heading or a field. */
export function Kicker({ plain, color, ...rest }: DTextProps & { plain?: boolean }) {
  const palette = useDev2();
  const ink = plain ? palette.faint : palette.kickerInk;
  return <DText {...rest} s={plain ? 'kicker.plain' : 'kicker'} color={color ?? ink} />;
}

type SectionHeadProps = { title: string; action?: string; onAction?: () => void };

/** The title of a section, and at its other end what can be done with the whole of it. */
export function SectionHead({ title, action, onAction }: SectionHeadProps) {
  const palette = useDev2();
  return (
    <View style={styles.section}>
      <DText s="section" accessibilityRole="header">
        {title}
      </DText>
      {action ? (
        <Press accessibilityRole="button" hitSlop={14} onPress={onAction}>
          <DText s="meta" color={palette.accent.text}>
            {action}
          </DText>
        </Press>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between' },
});
