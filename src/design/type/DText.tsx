import type { Ref } from 'react';
import { Text, type TextProps } from 'react-native';
import { useDev2 } from '@/design/theme/Dev2Scope';
import type { DTextStyle } from '@/design/tokens/dev2Type';
import { Alarm, isAlarm } from './Alarm';
import { dev2Text } from './dev2Text';
import { inLine } from './leftToRight';
import { saysChanges } from './saysChanges';
import { fromLeft } from './textStyle';

export type DTextProps = TextProps & {
  ref?: Ref<Text>;
  /** "body" when it isn't given. */
  s?: DTextStyle;
  color?: string;
  /** "100" to "900", in place of the style's own weight. */
  weight?: string;
  /** Figures of one width. */
  tabular?: boolean;
  upper?: boolean;
  /** There is no italic face, so this changes nothing. */
  italic?: boolean;
};

/** Text in a style of the second design system, in the ink of the palette around it. */
export function DText({ s = 'body', color, weight, tabular, upper, italic: _italic, style, ...rest }: DTextProps) {
  const palette = useDev2();
  const base = dev2Text(s, { weight, upper, tabular });
  const Plain = isAlarm(rest) ? Alarm : Text;
  return (
    <Plain {...saysChanges(rest)} style={[base, fromLeft, { color: color ?? palette.text }, style]}>
      {inLine(rest.children)}
    </Plain>
  );
}
