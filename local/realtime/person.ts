import { isRole, type Caller } from '../database/caller';
import { readToken } from '../tokens';

/** Whoever a token speaks for. Channels joined with one token share what was found out about the person. */
export type Person = Caller & {
  token: string;
  /** When the token runs out, in seconds. */
  expires: number;
};

const FAULTS = {
  malformed: 'MalformedJWT: The token provided is not a valid JWT',
  forged: 'JwtSignatureError: Failed to validate JWT signature',
  expired: 'InvalidJWTToken: Token has expired',
};

/** The person, or why the token is refused. */
export function personOf(token: string, secret: string, now: number): Person | string {
  const read = readToken(token, secret, now / 1000);
  if ('fault' in read) return FAULTS[read.fault];
  const { role, exp } = read.claims;
  if (!isRole(role) || typeof exp !== 'number') {
    return 'InvalidJWTToken: Fields `role` and `exp` are required in JWT';
  }
  return { token, role, claims: read.claims, expires: exp };
}

/** Whether two tokens speak for the same person, as those do that are renewed every hour. */
export const isSamePerson = (one: Person, other: Person) =>
  one.role === other.role && one.claims.sub === other.claims.sub;
