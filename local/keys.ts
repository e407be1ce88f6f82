import { randomBytes } from 'node:crypto';
import { existsSync, readFileSync } from 'node:fs';
import { writeOwnFile } from './ownFile';
import { signToken } from './tokens';

/** What a project is reached with: the secret behind its tokens, and the two keys that are signed with it. */
export type Keys = { secret: string; anonKey: string; serviceKey: string };

export function makeKeys(now = Date.now()): Keys {
  const secret = randomBytes(32).toString('hex');
  const iat = Math.floor(now / 1000);
  const keyFor = (role: string) => signToken({ iss: 'supabase', role, iat, exp: iat + 10 * 365 * 24 * 3600 }, secret);
  return { secret, anonKey: keyFor('anon'), serviceKey: keyFor('service_role') };
}

/** The keys kept in a file, made on the first start. Only its owner can read it. */
export function keptKeys(file: string): Keys {
  if (existsSync(file)) return readKeys(file);
  const keys = makeKeys();
  writeOwnFile(file, JSON.stringify(keys, null, 2));
  return keys;
}

function readKeys(file: string): Keys {
  try {
    const { secret, anonKey, serviceKey } = JSON.parse(readFileSync(file, 'utf8')) as Keys;
    if (secret && anonKey && serviceKey) return { secret, anonKey, serviceKey };
  } catch {
    // told below
  }
  throw new Error(`${file} holds no keys. Remove it to have new ones made; everybody then signs in again.`);
}
