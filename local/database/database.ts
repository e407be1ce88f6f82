/**
 * What the services know of the database: an embedded Postgres or a Postgres server.
 *
 * Values come back alike from both: booleans, numbers and JSON are parsed, arrays are arrays, and everything else,
 * times and ids included, is the text that Postgres wrote, so that no microsecond is lost. Text are also numbers with
 * more digits than JavaScript keeps, `numeric` always, and arrays of types that a migration made.
 * JSON goes in as text.
 */
export type Queryable = {
  query<Row = Record<string, unknown>>(
    sql: string,
    values?: readonly unknown[],
  ): Promise<{ rows: Row[]; affected: number }>;
  /** Several statements at once, without values and without answers. */
  exec(sql: string): Promise<void>;
  /**
   * Several statements without values in one round trip; answers the rows of the last one. Outside a transaction they
   * are one of their own: all of them count, or none.
   */
  batch<Row = Record<string, unknown>>(sql: string): Promise<Row[]>;
};

export type Database = Queryable & {
  kind: 'embedded' | 'server';
  /**
   * Commits when `work` resolves, rolls back when it rejects. Inside, use only the `tx` handed over: the embedded
   * database has one connection, and a call on the database itself would wait for the transaction to end.
   */
  transaction<T>(work: (tx: Queryable) => Promise<T>): Promise<T>;
  /**
   * Hears notifications, in the order of the commits. Resolves to the release. `missed` tells that some may have been
   * lost: the connection to a server was cut, and is back.
   */
  listen(channel: string, hear: (payload: string) => void, missed?: () => void): Promise<() => Promise<void>>;
  close(): Promise<void>;
};

/** What both drivers throw for a statement that Postgres refused. */
export type SqlError = Error & { code: string; detail?: string; hint?: string; position?: string; where?: string };

export function isSqlError(error: unknown): error is SqlError {
  return error instanceof Error && /^[0-9A-Z]{5}$/.test(String((error as Partial<SqlError>).code));
}
