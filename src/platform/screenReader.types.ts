export type ScreenReader = {
  /** Speaks the words to a user who listens instead of looking. */
  announce(words: string): void;
  /** Whether it finds controls that are fully clear. The Tab key does where it does. */
  findsClearViews: boolean;
};
