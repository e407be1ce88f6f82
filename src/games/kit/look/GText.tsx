import type { Ref } from 'react';
import { Text, type TextProps } from 'react-native';
import { Alarm, isAlarm } from '@/design/type/Alarm';
import { faceOf } from '@/design/type/face';
import { inLine } from '@/design/type/leftToRight';
import { saysChanges } from '@/design/type/saysChanges';
import { fromLeft, textStyle } from '@/design/type/textStyle';
import { useTrivia } from './gameLook';

/** The font of a weight, for fields and for single words inside a `GText`. */
export const weightRun = faceOf;

type GTextProps = TextProps & {
  ref?: Ref<Text>;
  size: number;
  /** "100" to "900". */
  weight?: string;
  color?: string;
  /** The line height, and the room between letters. */
  lh?: number;
  ls?: number;
  upper?: boolean;
  /** Figures of one width. */
  tabular?: boolean;
  center?: boolean;
};

/** The text of games. Its colour is that of the trivia look, unless it is given another. */
export function GText({ size, weight = '400', color, lh, ls = 0, upper, tabular, center, style, ...rest }: GTextProps) {
  const { ink } = useTrivia();
  const lineHeight = lh ?? Math.round(size * 1.25);
  const base = textStyle({ size, lineHeight, letterSpacing: Math.max(0, ls), weight, upper, tabular });
  const Plain = isAlarm(rest) ? Alarm : Text;
  return (
    <Plain {...saysChanges(rest)} style={[base, fromLeft, { color: color ?? ink }, center && centred, style]}>
      {inLine(rest.children)}
    </Plain>
  );
}

const centred = { textAlign: 'center' } as const;
