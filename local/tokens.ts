/*
 * Signs claims as HS256 JSON Web Tokens and reads them back with the same secret. Reading checks
 * the shape, then the signature, and parses the claims only after that; what fails comes back as a
 * fault instead of being thrown.
 */
import { createHmac, timingSafeEqual } from 'node:crypto';

type Claims = Record<string, unknown>;
export type TokenFault = 'malformed' | 'forged' | 'expired';

const encode = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url');
const HEADER = encode({ alg: 'HS256', typ: 'JWT' });

export function signToken(claims: Claims, secret: string): string {
  const content = `${HEADER}.${encode(claims)}`;
  return `${content}.${createHmac('sha256', secret).update(content).digest('base64url')}`;
}

/** What a token says, or why it can't be trusted. `now` is in seconds. */
export function readToken(
  token: string,
  secret: string,
  now = Date.now() / 1000,
): { claims: Claims } | { fault: TokenFault } {
  // A fourth piece, even an empty one as in `a.b.c.`, makes the token malformed.
  const [header, body, signature, more] = token.split('.');
  if (!header || !body || !signature || more !== undefined) return { fault: 'malformed' };
  const given = Buffer.from(signature, 'base64url');
  // The header's `alg` is never consulted, so a token can't choose how it is checked.
  const due = createHmac('sha256', secret).update(`${header}.${body}`).digest();
  // `timingSafeEqual` throws on buffers of different length, so the lengths are compared first.
  if (given.length !== due.length || !timingSafeEqual(given, due)) return { fault: 'forged' };
  try {
    const claims: unknown = JSON.parse(Buffer.from(body, 'base64url').toString());
    if (typeof claims !== 'object' || claims === null || Array.isArray(claims)) return { fault: 'malformed' };
    const { exp } = claims as { exp?: unknown };
    return typeof exp === 'number' && exp <= now ? { fault: 'expired' } : { claims: claims as Claims };
  } catch {
    return { fault: 'malformed' };
  }
}
