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

/** A browser then leaves no word alone on the last line. Phones don't know this style, and pass over it. */
const wrapping: object = { textWrapStyle: 'pretty' };

/** The app's words are English: where a name in Arabic or Hebrew begins a line, the line still begins at the left. */
export const { fromLeft } = StyleSheet.create({ fromLeft: { textAlign: 'left' } });

const made = new Map<string, TextStyle>();

/** Made once for each way of setting a text, so that a thousand texts in a list share a few styles. */
export function textStyle({ size, lineHeight, letterSpacing, weight, upper, tabular }: Setting): TextStyle {
  const key = `${size} ${lineHeight} ${letterSpacing} ${weight} ${upper} ${tabular}`;
  const known = made.get(key);
  if (known) return known;
  const { style } = StyleSheet.create({
    style: {
      ...wrapping,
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
