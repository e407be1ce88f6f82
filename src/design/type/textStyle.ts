import { StyleSheet, type TextStyle } from 'react-native';
import { face } from './face';

type Setting = {
  size: number;
  lineHeight: number;
  letterSpacing: number;
  weight: string;
  upper: boolean | undefined;
  tabular: boolean | undefined;
};

const made = new Map<string, TextStyle>();

/** Made once for each way of setting a text, so that a thousand texts in a list share a few styles. */
export function textStyle({ size, lineHeight, letterSpacing, weight, upper, tabular }: Setting): TextStyle {
  const key = `${size} ${lineHeight} ${letterSpacing} ${weight} ${upper} ${tabular}`;
  const known = made.get(key);
  if (known) return known;
  const { style } = StyleSheet.create({
    style: {
      fontFamily: face(null, weight),
      fontSize: size,
      lineHeight,
      letterSpacing,
      ...(upper && { textTransform: 'uppercase' }),
      ...(tabular && { fontVariant: ['tabular-nums'] }),
    },
  });
  made.set(key, style);
  return style;
}
