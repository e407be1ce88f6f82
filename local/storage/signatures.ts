import { readToken, signToken } from '../tokens';
import { badSignature, refusal } from './refusals';
import { Refusal } from '../http';

/** What a signed address allows: reading one object, or storing one. */
type Grant = { kind: 'read'; url: string } | { kind: 'upload'; url: string; owner: string | null; upsert: boolean };

/** A key of its own, so that a signed address never passes for a session, nor a session for a signed address. */
const keyOf = (secret: string) => `${secret}:storage`;

/** `lifetime` is in seconds. */
export function sign(grant: Grant, lifetime: number, secret: string): string {
  const iat = Math.floor(Date.now() / 1000);
  return signToken({ ...grant, iat, exp: iat + lifetime }, keyOf(secret));
}

/** The grant that the token proves for this object; refuses when it proves none. */
export function verify<Kind extends Grant['kind']>(kind: Kind, url: string, token: string | null, secret: string) {
  if (!token) throw new Refusal(refusal(400, 'Error', "querystring must have required property 'token'"));
  const read = readToken(token, keyOf(secret));
  if ('fault' in read) throw new Refusal(refusal(400, 'InvalidJWT', FAULTS[read.fault]));
  const grant = read.claims as unknown as Grant;
  if (grant.kind !== kind || grant.url !== url) throw badSignature();
  return grant as Extract<Grant, { kind: Kind }>;
}

export const FAULTS = {
  malformed: 'Invalid Compact JWS',
  forged: 'signature verification failed',
  expired: '"exp" claim timestamp check failed',
};
