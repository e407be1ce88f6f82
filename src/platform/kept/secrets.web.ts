import { listAt, run } from '../browser/fileStore';
import type { Secrets } from './secrets.types';

type Sealed = { nonce: Uint8Array<ArrayBuffer>; bytes: ArrayBuffer };

const KEY = 'secrets:key';
const PLACE = 'secrets/';
const placeOf = (name: string) => PLACE + name;

/** A key that the browser keeps for the page and uses for it, but never shows to it. */
async function sealingKey(): Promise<CryptoKey> {
  const read = () => run<CryptoKey | undefined>('readonly', (store) => store.get(KEY));
  const kept = await read();
  if (kept) return kept;
  const made = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']);
  try {
    await run('readwrite', (store) => store.add(made, KEY));
    return made;
  } catch (error) {
    const others = await read(); // another window was faster
    if (!others) throw error;
    return others;
  }
}

const sealed: Secrets = {
  async read(name) {
    const found = await run<Sealed | undefined>('readonly', (store) => store.get(placeOf(name)));
    if (!found) return null;
    const text = await crypto.subtle.decrypt({ name: 'AES-GCM', iv: found.nonce }, await sealingKey(), found.bytes);
    return new TextDecoder().decode(text);
  },
  async write(name, text) {
    const nonce = crypto.getRandomValues(new Uint8Array(12));
    const cipher = { name: 'AES-GCM', iv: nonce };
    const bytes = await crypto.subtle.encrypt(cipher, await sealingKey(), new TextEncoder().encode(text));
    // "strict", or a power cut could bring back an older text: the keys that have locked something since would be lost.
    await run('readwrite', (store) => store.put({ nonce, bytes } satisfies Sealed, placeOf(name)), 'strict');
  },
  remove: (name) => run('readwrite', (store) => store.delete(placeOf(name))),
  keys: async () => (await listAt(PLACE)).map((place) => place.slice(PLACE.length)),
};

const held = new Map<string, string>();

const untilReload: Secrets = {
  read: async (name) => held.get(name) ?? null,
  write: async (name, text) => void held.set(name, text),
  remove: async (name) => void held.delete(name),
  keys: async () => [...held.keys()],
};

/** A page has no keystore. The browser's ciphers stand in for one. From the network they come with HTTPS alone. */
export const secrets: Secrets = globalThis.isSecureContext ? sealed : untilReload;
