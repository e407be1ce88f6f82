/**
 * Short texts in the phone's keystore, readable only on this phone and only while it is unlocked.
 * Keys hold letters, digits, dots, hyphens and underscores.
 */
export type Secrets = {
  read(key: string): Promise<string | null>;
  write(key: string, text: string): Promise<void>;
  remove(key: string): Promise<void>;
  /** Every key that a text was written under and not removed. */
  keys(): Promise<string[]>;
};
