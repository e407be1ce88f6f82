import type { TextStyle } from 'react-native';
import { type TextVariant, type } from '@/design/tokens/typeScale';
import { textStyle } from './textStyle';

type Changes = { weight?: string; upper?: boolean; tabular?: boolean };

/** A step of the classic type scale as a style, for what takes its look as values. */
export function classicText(variant: TextVariant, { weight, upper, tabular }: Changes = {}): TextStyle {
  const set = type[variant];
  return textStyle({
    size: set.size,
    lineHeight: set.lineHeight,
    letterSpacing: set.letterSpacing,
    weight: weight ?? set.weight,
    upper: upper ?? variant === 'kicker',
    tabular,
  });
}
