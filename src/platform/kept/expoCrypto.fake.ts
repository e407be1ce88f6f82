/*
 * Does the AES part of expo-crypto with Node.js for tests. A key is its raw bytes, imported anew
 * for each call. Sealed data is one run of bytes: a 12-byte nonce, the encrypted text, and the
 * 16-byte tag that Web Crypto puts at its end.
 */
import { webcrypto } from 'node:crypto';

type Key = { bytes: Uint8Array };

const { subtle } = webcrypto;
const keyOf = (bytes: Uint8Array) => ({ bytes, encoded: async () => Buffer.from(bytes).toString('base64') });
const aes = ({ bytes }: Key) => subtle.importKey('raw', bytes, 'AES-GCM', true, ['encrypt', 'decrypt']);

/** What a phone does with AES, done by Node.js. */
export const AESEncryptionKey = {
  generate: async () => keyOf(webcrypto.getRandomValues(new Uint8Array(32))),
  import: async (text: string) => keyOf(Buffer.from(text, 'base64')),
};

export const AESSealedData = {
  fromCombined(data: unknown) {
    if (!(data instanceof Uint8Array)) throw new Error('A phone takes only bytes.');
    return data;
  },
};

export async function aesEncryptAsync(data: Uint8Array, key: Key) {
  const iv = webcrypto.getRandomValues(new Uint8Array(12));
  const sealed = await subtle.encrypt({ name: 'AES-GCM', iv }, await aes(key), data);
  // A text of 5 bytes gives 12 + 5 + 16 = 33 bytes, or 44 letters of Base64.
  return { combined: async () => Buffer.concat([iv, Buffer.from(sealed)]).toString('base64') };
}

/**
 * Rejects when the key is another one or a byte has changed, which `open` in seal.ts turns into
 * null.
 */
export const aesDecryptAsync = async (sealed: Uint8Array, key: Key) =>
  subtle.decrypt({ name: 'AES-GCM', iv: sealed.subarray(0, 12) }, await aes(key), sealed.subarray(12));
