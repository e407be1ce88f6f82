import type { Text, View } from 'react-native';

export type ScreenReader = {
  /** Speaks the words to a user who listens instead of looking. */
  announce(words: string): void;
  /** Goes on reading from there, as the keys of a browser do: for what comes up by itself. */
  moveTo(view: View | Text | null): void;
  /** Whether it finds controls that are fully clear. The Tab key does where it does. */
  findsClearViews: boolean;
};
