/**
 * Keeps one text that an ending app leaves behind. Both calls are done when they return, for the app may end right
 * after, and they work from the first scripts on. They throw where the phone refuses.
 */
export type CrashStore = {
  read(): string | null;
  write(text: string): void;
};
