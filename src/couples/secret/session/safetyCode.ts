import { sha512 } from '@noble/hashes/sha2.js';
import { fromB64, joined, utf8 } from './bytes';

/** The partner's key that this phone trusts, and whether the two have compared their codes. */
export type PinnedPeer = { userId: string; pub: string; verified: boolean };

type Published = { userId: string; pub: string };

/** The same on every phone, for good: both must come to the same digits. */
const ROUNDS = 1000;

/** Sixty digits in groups of five, the same on both phones as long as nobody stands between them. */
export function safetyCode(mine: Published, theirs: Published): string[] {
  const digits = [halfOf(mine), halfOf(theirs)].sort().join('');
  return digits.match(/.{5}/g) ?? [];
}

function halfOf({ userId, pub }: Published): string {
  const key = fromB64(pub);
  if (key.length !== 32) throw new Error('bad_key');
  let digest = sha512(joined(new Uint8Array(2), key, utf8(userId)));
  for (let round = 0; round < ROUNDS; round++) digest = sha512(joined(digest, key));
  return [0, 5, 10, 15, 20, 25]
    .map((start) => digest.slice(start, start + 5).reduce((number, byte) => number * 256 + byte, 0) % 100_000)
    .map((number) => String(number).padStart(5, '0'))
    .join('');
}

export function checkKey(pinned: PinnedPeer | null, current: Published): 'new' | 'same' | 'changed' {
  if (pinned?.userId !== current.userId) return 'new';
  return pinned.pub === current.pub ? 'same' : 'changed';
}

/** What to trust from now on. Another key has to be compared anew. */
export function pinAfter(pinned: PinnedPeer | null, current: Published): PinnedPeer {
  if (pinned && checkKey(pinned, current) === 'same') return pinned;
  return { userId: current.userId, pub: current.pub, verified: false };
}

export const keyChangeLine = (name: string): string =>
  `${name}'s secret chat key changed, maybe a new phone. Compare your safety code again.`;
