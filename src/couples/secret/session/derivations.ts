import { x25519 } from '@noble/curves/ed25519.js';
import { hkdf } from '@noble/hashes/hkdf.js';
import { hmac } from '@noble/hashes/hmac.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { utf8 } from './bytes';

/** They keep these derivations apart from each other and from any other use of the same keys. Never change them. */
export const PROTOCOL = 'velmora-secret-v1';
const OPENING = utf8(`${PROTOCOL}-opening`);
const RATCHET = utf8(`${PROTOCOL}-ratchet`);
const MESSAGE = utf8(`${PROTOCOL}-message`);

const NO_SALT = new Uint8Array(32);

export type RandomBytes = (count: number) => Uint8Array;
type KeyPair = { priv: Uint8Array; pub: Uint8Array };

const halves = (bytes: Uint8Array): [Uint8Array, Uint8Array] => [bytes.slice(0, 32), bytes.slice(32)];

export function freshPair(random: RandomBytes): KeyPair {
  const priv = random(32);
  if (priv.length !== 32) throw new Error('bad_random');
  return { priv, pub: x25519.getPublicKey(priv) };
}

/** What both get from their own private and the other's public key. */
export function agreed(priv: Uint8Array, pub: Uint8Array): Uint8Array {
  try {
    return x25519.getSharedSecret(priv, pub);
  } catch {
    throw new Error('bad_key'); // also one that would make the secret all zeros, whatever the private key
  }
}

export function rootOf(secret: Uint8Array, context: Uint8Array): Uint8Array {
  return hkdf(sha256, secret, sha256(utf8(PROTOCOL)), context, 32);
}

export const openingChain = (root: Uint8Array): Uint8Array => hkdf(sha256, root, NO_SALT, OPENING, 32);

/** The key of a chain's next message, and of the rest of the chain. */
export function chainStep(chain: Uint8Array): { message: Uint8Array; next: Uint8Array } {
  return { message: hmac(sha256, chain, Uint8Array.of(1)), next: hmac(sha256, chain, Uint8Array.of(2)) };
}

/** A new root and a chain from it. */
export function ratchetStep(root: Uint8Array, secret: Uint8Array): { root: Uint8Array; chain: Uint8Array } {
  const [next, chain] = halves(hkdf(sha256, secret, root, RATCHET, 64));
  return { root: next, chain };
}

/** What one message is locked with. */
export function messageLock(message: Uint8Array): { key: Uint8Array; nonce: Uint8Array } {
  const [key, nonce] = halves(hkdf(sha256, message, NO_SALT, MESSAGE, 56));
  return { key, nonce };
}
