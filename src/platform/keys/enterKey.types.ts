import type { TextProps } from 'react-native';

/** What lets the enter key open a link within a text. */
export type EnterKey = TextProps;
