import type { ReactNode, Ref } from 'react';
import type { ScrollView, ScrollViewProps, StyleProp, ViewStyle } from 'react-native';

export type KeyboardScrollViewProps = ScrollViewProps & {
  /** What stays free between the focused field and the keyboard, in dp. */
  gap: number;
  ref?: Ref<ScrollView>;
};

export type KeyboardPaddingProps = {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  /** How much of the keyboard's overlap is left out, in dp. */
  clearance: number;
  enabled: boolean;
};

export type Keyboard = {
  isShown(): boolean;
  /** Tells when the keyboard is about to come or to go. Answers the release. */
  follow(listener: (isShown: boolean) => void): () => void;
};
