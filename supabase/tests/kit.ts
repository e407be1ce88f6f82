import { asCaller } from '../../local/database/caller';
import type { Database } from '../../local/database/database';
import { freshDatabase as fresh } from '../../local/database/fresh';

/**
 * A database with every migration and no rows. `VELMORA_TEST_DATABASE` names a Postgres server to test on in place of
 * the embedded one.
 */
export const freshDatabase = (): Promise<Database> => fresh(undefined, process.env.VELMORA_TEST_DATABASE || null);

/** Runs statements as the API does: with the caller's id in the token, and the role that goes with it. */
export const as =
  (db: Database, userId: string | null) =>
  async <Row = Record<string, unknown>>(sql: string, values: readonly unknown[] = []): Promise<Row[]> => {
    const role = userId ? 'authenticated' : 'anon';
    const caller = { role, claims: { role, ...(userId && { sub: userId }) } } as const;
    return (await asCaller(db, caller, (tx) => tx.query<Row>(sql, values))).rows;
  };
