import { Text as PlainText, type TextProps as PlainTextProps } from 'react-native';
import { useTheme } from '@/design/theme/ThemeContext';
import type { TextVariant } from '@/design/tokens/typeScale';
import { Alarm, isAlarm } from './Alarm';
import { classicText } from './classicText';
import { inLine } from './leftToRight';
import { saysChanges } from './saysChanges';
import { fromLeft } from './textStyle';

export type TextProps = PlainTextProps & {
  /** "body" when it isn't given. */
  variant?: TextVariant;
  color?: string;
  /** "100" to "900", in place of the variant's own weight. */
  weight?: string;
  /** There is no italic face, so this changes nothing. */
  italic?: boolean;
  /** By itself only a "kicker" is in capitals. */
  uppercase?: boolean;
  /** Figures of one width. They stand in tight places, so the phone's font size enlarges them only by half. */
  tabular?: boolean;
};

/** Text in a step of the classic type scale, in the ink of the theme around it. */
export function Text({
  variant = 'body',
  color,
  weight,
  italic: _italic,
  uppercase,
  tabular,
  style,
  ...rest
}: TextProps) {
  const { c } = useTheme();
  const base = classicText(variant, { weight, upper: uppercase, tabular });
  const isTitle = variant === 'display.1' && !tabular && !rest.onPress;
  const Plain = isAlarm(rest) ? Alarm : PlainText;
  return (
    <Plain
      {...saysChanges(rest)}
      accessibilityRole={rest.accessibilityRole ?? (isTitle ? 'header' : undefined)}
      maxFontSizeMultiplier={rest.maxFontSizeMultiplier ?? (tabular ? 1.5 : undefined)}
      style={[base, fromLeft, { color: color ?? c['text.primary'] }, style]}
    >
      {inLine(rest.children)}
    </Plain>
  );
}
