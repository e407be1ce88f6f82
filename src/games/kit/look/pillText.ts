import type { TextStyle } from 'react-native';
import { textStyle } from '@/design/type/textStyle';

/** How the label of a button is set. */
export const pillText = (size: number, weight = '400'): TextStyle =>
  textStyle({ size, lineHeight: Math.round(size * 1.4), letterSpacing: 0, weight, upper: false, tabular: false });
