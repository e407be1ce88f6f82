/*
 * Turns a Google identity token into an account's id, address and data, or throws a refusal. The
 * returned function picks a key by the token's header, checks the signature, and then looks at
 * audience, nonce and address in that order. The key list and the time of its reading live in the
 * closure, so all calls on one reader share them.
 */
import { createHash, createPublicKey, verify, type JsonWebKey, type KeyObject } from 'node:crypto';
import { refusal, type Context } from './context';
import { isRecord } from '../isRecord';
import type { Body } from './input';

export const GOOGLE_KEYS = 'https://www.googleapis.com/oauth2/v3/certs';

const ISSUERS = ['https://accounts.google.com', 'accounts.google.com'];
const KEYS_LAST_MS = 3_600_000;
/** A token can name any key, so an unknown one does not fetch the list again at once. */
const KEYS_PAUSE_MS = 60_000;

export type GoogleAccount = { id: string; email: string; data: Body };

/** Reads identity tokens that Google signed for this project's apps. */
export function createGoogleReader(context: Context) {
  let keys = new Map<string, KeyObject>();
  // Makes the first age infinite, so the first lookup fetches the list.
  let readAt = -Infinity;

  async function keyNamed(id: string): Promise<KeyObject | undefined> {
    const age = context.now() - readAt;
    // With a list read 30 seconds ago an unknown id gives undefined without a fetch; after 61
    // seconds it causes one. A known id is served from memory for an hour.
    if (age > KEYS_LAST_MS || (!keys.has(id) && age > KEYS_PAUSE_MS)) {
      const response = await fetch(context.googleKeys, { signal: AbortSignal.timeout(10_000) });
      if (!response.ok) throw new Error(`Google's keys can't be read: status ${response.status}`);
      const list = ((await response.json()) as { keys: (JsonWebKey & { kid: string })[] }).keys;
      // The whole map is replaced, so a key that has left the list stops counting. A failure up to
      // here leaves `readAt` as it was, and the next call tries again.
      keys = new Map(list.map((key) => [key.kid, createPublicKey({ key, format: 'jwk' })]));
      readAt = context.now();
    }
    return keys.get(id);
  }

  return async (token: string, nonce: string): Promise<GoogleAccount> => {
    const [head = '', content = '', signature = ''] = token.split('.');
    const { alg, kid } = decode(head);
    // The header can't choose another algorithm: anything but RS256 gets no key, and no fetch
    // either.
    const key = alg === 'RS256' && typeof kid === 'string' ? await keyNamed(kid) : undefined;
    const signed =
      key && verify('RSA-SHA256', Buffer.from(`${head}.${content}`), key, Buffer.from(signature, 'base64url'));
    const claims = decode(content);
    const { iss, aud, exp, sub, email } = claims;
    // `exp` counts seconds and the clock milliseconds. A token whose `exp` is exactly now has
    // already ended.
    const current = typeof exp === 'number' && exp * 1000 > context.now();
    if (!signed || !current || !ISSUERS.includes(String(iss)) || typeof sub !== 'string')
      throw badToken('Bad ID token');
    if (typeof aud !== 'string' || !context.settings.auth.googleClientIds.includes(aud)) {
      throw refusal(400, 'unexpected_audience', `Unacceptable audience in id_token: [${String(aud)}]`);
    }
    checkNonce(nonce, claims.nonce);
    if (typeof email !== 'string' || String(claims.email_verified) !== 'true') {
      const message = 'Unverified email with google. Verify the email with google in order to sign in';
      throw refusal(422, 'provider_email_needs_verification', message);
    }
    // A claim that the token lacks is left out rather than kept as undefined.
    const kept = ['sub', 'email', 'email_verified', 'name', 'picture'].filter((name) => name in claims);
    const data = Object.fromEntries(kept.map((name) => [name, claims[name]]));
    return { id: sub, email: email.toLowerCase(), data };
  };
}

/** Google is given the nonce as a hash, so that only the app that asked can tell what it stands for. */
function checkNonce(given: string, inToken: unknown): void {
  // An empty `given` means that the app sent no nonce. One side alone is refused, before any hash
  // is compared.
  if ((given === '') !== (inToken === undefined)) {
    throw badToken('Passed nonce and nonce in id_token should either both exist or not.');
  }
  if (given !== '' && createHash('sha256').update(given).digest('hex') !== inToken) throw badToken('Nonces mismatch');
}

const badToken = (message: string) => refusal(400, 'validation_failed', message);

/**
 * Reads text that may not be verified yet, so the header and claims it gives prove nothing until
 * the signature has been checked.
 */
function decode(part: string): Body {
  try {
    const value: unknown = JSON.parse(Buffer.from(part, 'base64url').toString());
    if (isRecord(value)) return value;
  } catch {
    // answered below, like JSON that is no object
  }
  throw badToken('Bad ID token');
}
