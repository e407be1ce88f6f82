/** Whether the app is in front of the user: shown, and on a phone that is unlocked. */
export type Foreground = {
  isInFront(): boolean;
  /** Calls the listener at every change, until the returned function is called. */
  onFrontChange(listener: (isInFront: boolean) => void): () => void;
};
