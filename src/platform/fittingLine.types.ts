import type { Ref } from 'react';
import type { Text, TextProps } from 'react-native';

/** For a text that stands on one line: its letters shrink until all of it fits. */
export type UseFittingLine = () => Pick<TextProps, 'numberOfLines' | 'adjustsFontSizeToFit'> & { ref?: Ref<Text> };
