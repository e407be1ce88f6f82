export type Links = {
  /** The link that started the app, or null when the user just opened it. */
  opening(): Promise<string | null>;
  /** Links that reach the app while it runs. */
  onLink(listener: (address: string) => void): () => void;
  /** Opens an address outside the app. Throws when nothing there takes it. */
  open(address: string): Promise<void>;
};
