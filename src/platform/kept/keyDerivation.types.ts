export type KeyDerivation = {
  /** PBKDF2 with SHA-256, 32 bytes long. Takes its time, but lets the screen go on drawing. */
  deriveKey(secret: string, salt: Uint8Array, iterations: number): Promise<Uint8Array>;
};
