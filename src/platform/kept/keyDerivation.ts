import { pbkdf2Async } from '@noble/hashes/pbkdf2.js';
import { sha256 } from '@noble/hashes/sha2.js';
import type { KeyDerivation } from './keyDerivation.types';

/** A pause for the screen every so many milliseconds. */
const PAUSE = 10;

export const deriveKey: KeyDerivation['deriveKey'] = (secret, salt, iterations) =>
  pbkdf2Async(sha256, secret, salt, { c: iterations, dkLen: 32, asyncTick: PAUSE });
