import type { TextStyle } from 'react-native';
import { type DTextStyle, type } from '@/design/tokens/dev2Type';
import { textStyle } from './textStyle';

type Changes = { weight?: string; upper?: boolean; tabular?: boolean };

/** A step of the second design system's type as a style, for what takes its look as values. */
export function dev2Text(s: DTextStyle, { weight, upper, tabular }: Changes = {}): TextStyle {
  const set = type[s];
  return textStyle({
    size: set.size,
    lineHeight: set.lineHeight,
    letterSpacing: set.tracking,
    weight: weight ?? set.weight,
    upper: upper ?? set.upper,
    tabular: tabular ?? set.tabular,
  });
}
