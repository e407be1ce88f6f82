import { PGlite, types, type Transaction } from '@electric-sql/pglite';
import { pgcrypto } from '@electric-sql/pglite/contrib/pgcrypto';
import type { Database, Queryable } from './database';

const asText = (text: string) => text;
const parsers = Object.fromEntries(
  [types.TIMESTAMP, types.TIMESTAMPTZ, types.DATE, types.TIME, types.TIMETZ, types.INTERVAL].map((oid) => [
    oid,
    asText,
  ]),
);

/** Postgres in this process: in a folder, or in memory when there is none. */
export async function openEmbedded(folder: string | null): Promise<Database> {
  const pg = await PGlite.create({ dataDir: folder ?? 'memory://', extensions: { pgcrypto }, parsers });
  return {
    kind: 'embedded',
    ...queryable(pg),
    transaction: (work) => pg.transaction((tx) => work(queryable(tx))),
    listen: (channel, hear) => pg.listen(channel, hear),
    close: () => pg.close(),
  };
}

function queryable(pg: PGlite | Transaction): Queryable {
  return {
    async query<Row>(sql: string, values: readonly unknown[] = []) {
      const { rows, affectedRows } = await pg.query<Row>(sql, [...values]);
      return { rows, affected: affectedRows ?? 0 };
    },
    exec: async (sql) => void (await pg.exec(sql)),
  };
}
