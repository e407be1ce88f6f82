export type Clipboard = {
  /** Empty when there is no text. Rejects when the browser does not let the page look. */
  read(): Promise<string>;
  write(text: string): Promise<void>;
};
