/*
 * Seals a line's text with XChaCha20-Poly1305 and opens it again. The result is Base64 of the
 * nonce followed by the ciphertext and its tag, so opening needs only the key and the same place.
 */
import { xchacha20poly1305 } from '@noble/ciphers/chacha.js';
import { fromB64, joined, toB64, utf8 } from '../session/bytes';

/** Where a line stands. Its text opens nowhere else. */
export type LinePlace = { owner: string; room: string; id: string };

const LABEL = 'velmora-secret-local';
const NONCE = 24;

/**
 * Authenticated but not stored: a change to the label, the order or the separator would leave
 * every kept line unopenable.
 */
const about = ({ owner, room, id }: LinePlace) => utf8([LABEL, owner, room, id].join('|'));

/**
 * The caller must bring a fresh nonce for each line, as one used twice with the same key gives
 * texts away.
 */
export function sealLine(key: Uint8Array, place: LinePlace, body: string, nonce: Uint8Array): string {
  if (nonce.length !== NONCE) throw new Error('bad_nonce');
  return toB64(joined(nonce, xchacha20poly1305(key, nonce, about(place)).encrypt(utf8(body))));
}

export function openLine(key: Uint8Array, place: LinePlace, sealed: string): string {
  const bytes = fromB64(sealed);
  // The nonce takes 24 bytes and the tag 16: an empty body seals to 40 bytes, "Hi" to 42.
  if (bytes.length < NONCE + 16) throw new Error('too_short');
  const text = xchacha20poly1305(key, bytes.slice(0, NONCE), about(place)).decrypt(bytes.slice(NONCE));
  return new TextDecoder().decode(text);
}
