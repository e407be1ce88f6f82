import type { Text, View } from 'react-native';

export type ScreenReader = {
  /** Speaks the words to a user who listens instead of looking. */
  announce(words: string): void;
  /** Moves the screen reader there, and in a browser the focus: for what comes up by itself. */
  moveTo(view: View | Text | null): void;
  /** Whether a screen reader says by itself what comes up as an alert. */
  readsAlerts: boolean;
  /** Whether a screen reader finds controls that are fully transparent. Where it does, the Tab key does, too. */
  findsClearViews: boolean;
};
