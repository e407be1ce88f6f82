import type { TextStyle } from 'react-native';

/** The style that lets a text field of several lines grow with them, up to its `maxHeight`. */
export type GrowingField = TextStyle;
