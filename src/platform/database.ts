import type { SQLiteDatabase, SQLiteExecuteAsyncResult } from 'expo-sqlite';
import type { Database, OpenDatabase, SqlValue } from './database.types';

/**
 * The phone and the browser share this form: the library runs SQLite in a worker there, on files of the page's origin.
 * One page at a time can hold them, so in a second tab the database does not open.
 */
export const openDatabase: OpenDatabase = async (name) => {
  const { openDatabaseAsync } = await import('expo-sqlite');
  return databaseOf(await openDatabaseAsync(name));
};

function databaseOf(db: SQLiteDatabase): Database {
  async function query<Row, Result>(
    sql: string,
    values: readonly SqlValue[],
    read: (rows: SQLiteExecuteAsyncResult<Row>) => Result | Promise<Result>,
  ): Promise<Result> {
    const statement = await db.prepareAsync(sql);
    try {
      return await read(await statement.executeAsync<Row>([...values]));
    } finally {
      // After a failure this fails too, with less to say. The library's own shortcuts then tell only that.
      await statement.finalizeAsync().catch(() => undefined);
    }
  }

  return {
    exec: (sql) => db.execAsync(sql),
    run: (sql, values = []) => query(sql, values, ({ changes }) => changes),
    get: <Row>(sql: string, values: readonly SqlValue[] = []) =>
      query<Row, Row | null>(sql, values, (rows) => rows.getFirstAsync()),
    all: <Row>(sql: string, values: readonly SqlValue[] = []) =>
      query<Row, Row[]>(sql, values, (rows) => rows.getAllAsync()),
    async transaction(task) {
      await db.execAsync('begin');
      try {
        const result = await task();
        await db.execAsync('commit');
        return result;
      } catch (error) {
        await db.execAsync('rollback').catch(() => undefined); // the first failure is the one worth telling
        throw error;
      }
    },
    close: () => db.closeAsync(),
  };
}
