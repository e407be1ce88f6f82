export type ScreenReader = {
  /** Speaks the words to a user who listens instead of looking. */
  announce(words: string): void;
};
