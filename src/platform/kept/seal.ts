import { AESEncryptionKey, AESSealedData, aesDecryptAsync, aesEncryptAsync } from 'expo-crypto';
import type { Secrets } from './secrets.types';

/** Seals texts that are too long for the phone's keystore, with a key that the keystore holds under this name. */
export function createSeal(keyName: string, keystore: Pick<Secrets, 'read' | 'write'>) {
  async function keptKey() {
    const text = await keystore.read(keyName);
    return text === null ? null : AESEncryptionKey.import(text, 'base64');
  }

  async function newKey() {
    const made = await AESEncryptionKey.generate();
    await keystore.write(keyName, await made.encoded('base64'));
    return made;
  }

  return {
    /** Two first calls at once would make two keys: let them take turns. */
    async seal(text: string): Promise<string> {
      const key = (await keptKey()) ?? (await newKey());
      const data = await aesEncryptAsync(new TextEncoder().encode(text), key);
      return data.combined('base64');
    },

    /** Null when the key is gone or another one, as when the phone's data came back without its keystore. */
    async open(sealed: string): Promise<string | null> {
      const key = await keptKey();
      if (!key) return null;
      try {
        const data = AESSealedData.fromCombined(bytesOf(sealed));
        return new TextDecoder().decode(await aesDecryptAsync(data, key));
      } catch {
        return null;
      }
    },
  };
}

/** The library's types also allow the Base64 text itself, which a phone refuses. */
const bytesOf = (base64: string) => Uint8Array.from(atob(base64), (letter) => letter.charCodeAt(0));
