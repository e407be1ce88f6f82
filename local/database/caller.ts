import type { Database, Queryable } from './database';
import { quoteText } from './quoting';

const ROLES = ['anon', 'authenticated', 'service_role'] as const;

export type Role = (typeof ROLES)[number];

export const isRole = (value: unknown): value is Role => ROLES.some((role) => role === value);

/** Who asks: the role that Postgres takes on, and what the token says. */
export type Caller = { role: Role; claims: Record<string, unknown> };

/** For the backend's own work: no policy holds it back. */
export const SERVICE: Caller = { role: 'service_role', claims: { role: 'service_role' } };

/** One transaction under the caller's role and token, so that rights and policies decide, as on a hosted project. */
export function asCaller<T>(db: Database, caller: Caller, work: (tx: Queryable) => Promise<T>): Promise<T> {
  return db.transaction(async (tx) => {
    await tx.batch(becoming(caller));
    return work(tx);
  });
}

/**
 * The statements that hand the rest of a transaction to the caller. Put before a single query in a `batch`, they make a
 * request one round trip, which costs hardly more than the query alone.
 */
export const becoming = ({ role, claims }: Caller) =>
  `set local request.jwt.claims = ${quoteText(JSON.stringify(claims))}; set local role = ${quoteText(role)};\n`;
