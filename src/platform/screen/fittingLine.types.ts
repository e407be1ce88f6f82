import type { Ref } from 'react';
import type { Text, TextProps } from 'react-native';

type Limits = {
  /** One, when it isn't given. */
  lines?: number;
  /** The least share of its size, after which the text is cut. Without it all of it shows, however small. */
  least?: number;
};

/** For a text that stands on one line, or on a few: its letters shrink until all of it fits. */
export type UseFittingLine = (
  limits?: Limits,
) => Pick<TextProps, 'numberOfLines' | 'adjustsFontSizeToFit' | 'minimumFontScale'> & { ref?: Ref<Text> };
