export type Battery = {
  /** From 0 to 1, or null when the phone can't tell. */
  level(): Promise<number | null>;
  /** Whether the phone's battery saver is on. */
  isSaving(): Promise<boolean>;
  /** Calls back on every change of the level, until released. */
  onLevel(listener: () => void): () => void;
  onSaving(listener: (isSaving: boolean) => void): () => void;
};
