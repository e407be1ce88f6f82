export type Random = {
  /** Bytes from the system's secure source, fit for keys. */
  randomBytes(count: number): Uint8Array;
  /** A version-4 UUID in lower case. */
  uuid(): string;
};
