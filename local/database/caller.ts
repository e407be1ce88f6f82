import type { Database, Queryable } from './database';

export type Role = 'anon' | 'authenticated' | 'service_role';

/** Who asks: the role that Postgres takes on, and what the token says. */
export type Caller = { role: Role; claims: Record<string, unknown> };

/** One transaction under the caller's role and token, so that rights and policies decide, as on a hosted project. */
export function asCaller<T>(db: Database, caller: Caller, work: (tx: Queryable) => Promise<T>): Promise<T> {
  return db.transaction(async (tx) => {
    await tx.query(`select set_config('request.jwt.claims', $1, true), set_config('role', $2, true)`, [
      JSON.stringify(caller.claims),
      caller.role,
    ]);
    return work(tx);
  });
}
