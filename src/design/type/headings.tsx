import { StyleSheet, Text, View } from 'react-native';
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

type SplitHeadlineProps = Omit<DTextProps, 's' | 'children'> & {
  lead: string;
  tail?: string;
  /** 44, 38, 36 or 30. */
  size?: number;
  center?: boolean;
};

/** A headline that begins light and ends in semibold. */
export function SplitHeadline({ lead, tail, size = 36, center, style, ...rest }: SplitHeadlineProps) {
  const gap = lead === '' || lead.endsWith(' ') ? '' : ' ';
  return (
    <DText
      accessibilityRole="header"
      maxFontSizeMultiplier={MAX_GROWTH}
      {...rest}
      s={headlineStyles.get(size)}
      style={[center && { textAlign: 'center' }, style]}
    >
      {lead}
      {tail ? <Text style={faceOf('600')}>{gap + tail}</Text> : null}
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
        <DText s="meta" color={palette.accent.text} accessibilityRole="button" suppressHighlighting onPress={onAction}>
          {action}
        </DText>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between' },
});
