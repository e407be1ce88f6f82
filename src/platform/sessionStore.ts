import { AESEncryptionKey, AESSealedData, aesDecryptAsync, aesEncryptAsync } from 'expo-crypto';
import { createTurns } from '@/turns';
import { secrets } from './secrets';
import type { SessionStore } from './sessionStore.types';
import { storage } from './storage';

const KEY_NAME = 'velmora.session.key';
/** Begins every sealed text. One without it was stored before sessions were sealed. */
const SEALED = 'sealed:';

let key: AESEncryptionKey | null = null;
let latest: { sealed: string; text: string } | null = null; // every request reads the session
/** Two first writes at once would make two keys, and sealing an old text could undo a newer one. */
const inTurn = createTurns();

/** A session is too long for the keystore. So it stands among the other texts, sealed with a key that stands there. */
export const sessionStore: SessionStore = {
  getItem: (name) =>
    inTurn(async () => {
      const stored = await storage.read(name);
      if (stored === null) return null;
      if (stored === latest?.sealed) return latest.text;
      if (stored.startsWith(SEALED)) return open(stored);
      await seal(name, stored);
      return stored;
    }),
  setItem: (name, text) => inTurn(() => seal(name, text)),
  removeItem: (name) => inTurn(() => storage.remove(name)),
};

async function seal(name: string, text: string) {
  key ??= (await keptKey()) ?? (await newKey());
  const data = await aesEncryptAsync(new TextEncoder().encode(text), key);
  const sealed = SEALED + (await data.combined('base64'));
  await storage.write(name, sealed);
  latest = { sealed, text };
}

/** Null when the key is gone or another one, as when the phone's data came back without its keystore. */
async function open(sealed: string): Promise<string | null> {
  key ??= await keptKey();
  if (!key) return null;
  try {
    const data = AESSealedData.fromCombined(bytesOf(sealed.slice(SEALED.length)));
    const text = new TextDecoder().decode(await aesDecryptAsync(data, key));
    latest = { sealed, text };
    return text;
  } catch {
    return null;
  }
}

/** The library's types allow the text itself, which a phone refuses. */
const bytesOf = (base64: string) => Uint8Array.from(atob(base64), (letter) => letter.charCodeAt(0));

async function keptKey() {
  const text = await secrets.read(KEY_NAME);
  return text === null ? null : AESEncryptionKey.import(text, 'base64');
}

async function newKey() {
  const made = await AESEncryptionKey.generate();
  await secrets.write(KEY_NAME, await made.encoded('base64'));
  return made;
}
