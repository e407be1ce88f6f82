/*
 * Turns a PIN into a record that can prove it later, and reads such a record back from storage.
 * makeRecord checks the PIN and the salt, derives a hash and keeps it with everything needed to
 * derive it again. verifyPin repeats that with the record's own salt and iterations and compares
 * the two hashes. Stored data should pass parseRecord first, since verifyPin doesn't check the
 * record's shape.
 */
import { fieldsOf, numberOf } from '@/backend/models/fields';
import { deriveKey } from '@/platform/kept/keyDerivation';

export const PIN_MIN = 4;
export const PIN_MAX = 6;
export const PIN_ITERATIONS = 20_000;
const SALT_BYTES = 16;

/** What proves a PIN, without the PIN itself. */
export type PinRecord = {
  v: 1;
  /** In lower-case hexadecimal, as the hash. */
  salt: string;
  /**
   * Kept with each record, so that a changed PIN_ITERATIONS leaves older records provable.
   */
  iterations: number;
  hash: string;
  /** How many digits the PIN has. */
  length: number;
};

/**
 * [0-9] takes ASCII digits alone, and both anchors are needed to refuse longer input that contains
 * a PIN.
 */
const PIN = new RegExp(`^[0-9]{${PIN_MIN},${PIN_MAX}}$`);

export const validPin = (pin: string): boolean => PIN.test(pin);

/**
 * The padding keeps two digits for each byte: 7 becomes "07". Without it bytesOf would cut the
 * pairs in the wrong places.
 */
export const hexOf = (bytes: Uint8Array): string =>
  Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');

export const bytesOf = (hex: string): Uint8Array =>
  Uint8Array.from(hex.match(/../g) ?? [], (pair) => Number.parseInt(pair, 16));

export const hashPin = async (pin: string, salt: Uint8Array, iterations = PIN_ITERATIONS): Promise<string> =>
  hexOf(await deriveKey(pin, salt, iterations));

export async function makeRecord(pin: string, salt: Uint8Array, iterations = PIN_ITERATIONS): Promise<PinRecord> {
  if (!validPin(pin)) throw new Error('A PIN is 4 to 6 digits.');
  if (salt.length < SALT_BYTES) throw new Error('The salt is too short.');
  return { v: 1, salt: hexOf(salt), iterations, hash: await hashPin(pin, salt, iterations), length: pin.length };
}

/** Takes the same time wherever two texts of one length differ. */
export function sameHex(a: string, b: string): boolean {
  if (a.length !== b.length) return false;
  let difference = 0;
  // XOR gives 0 for equal characters, and OR keeps any difference once found. The loop doesn't
  // stop early, so its length tells nothing about where the texts part.
  for (let i = 0; i < a.length; i++) difference |= a.charCodeAt(i) ^ b.charCodeAt(i);
  return difference === 0;
}

/**
 * An input that can't be a PIN answers false before the slow derivation starts.
 */
export const verifyPin = async (pin: string, { salt, iterations, hash }: PinRecord): Promise<boolean> =>
  validPin(pin) && sameHex(await hashPin(pin, bytesOf(salt), iterations), hash);

const isHex = (value: unknown, pattern: RegExp): boolean => typeof value === 'string' && pattern.test(value);
const isWhole = (value: unknown, least: number, most = Infinity): boolean =>
  Number.isInteger(numberOf(value)) && Number(value) >= least && Number(value) <= most;

/** A record that was stored; null when it is damaged. */
export function parseRecord(value: unknown): PinRecord | null {
  // The patterns ask for at least 16 bytes of salt and exactly 32 of hash, in lower case as hexOf
  // writes them; sameHex would take "A" and "a" for different.
  const { v, salt, hash, iterations, length } = fieldsOf(value);
  const isSound =
    v === 1 &&
    isHex(salt, /^([\da-f]{2}){16,}$/) &&
    isHex(hash, /^[\da-f]{64}$/) &&
    isWhole(iterations, 1000) &&
    isWhole(length, PIN_MIN, PIN_MAX);
  // The same object is handed on, not a copy.
  return isSound ? (value as PinRecord) : null;
}
