import type { Database, Queryable } from './database';
import { quoteText } from './quoting';

export type Role = 'anon' | 'authenticated' | 'service_role';

/** Who asks: the role that Postgres takes on, and what the token says. */
export type Caller = { role: Role; claims: Record<string, unknown> };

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
