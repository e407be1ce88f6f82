import type { KeyDerivation } from './keyDerivation.types';

/** The browser's own, many times as fast. It is missing on a page opened over plain http from another machine. */
export const deriveKey: KeyDerivation['deriveKey'] = async (secret, salt, iterations) => {
  if (!globalThis.crypto.subtle) return (await import('./keyDerivation.ts')).deriveKey(secret, salt, iterations);
  const key = await crypto.subtle.importKey('raw', new TextEncoder().encode(secret), 'PBKDF2', false, ['deriveBits']);
  const way = { name: 'PBKDF2', hash: 'SHA-256', salt: Uint8Array.from(salt), iterations };
  return new Uint8Array(await crypto.subtle.deriveBits(way, key, 256));
};
