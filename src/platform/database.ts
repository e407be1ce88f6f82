import type { SQLiteDatabase, SQLiteExecuteAsyncResult } from 'expo-sqlite';
import { createTurns } from '@/turns';
import type { Database, DeleteDatabases, OpenDatabase, SqlValue } from './database.types';
import { deleteDatabaseFolder } from './databaseFolder';
import { storage } from './storage';

/** The library can't list its databases, so each has a note among the texts, which says whether it may still be used. */
const NOTE = 'velmora.stored.database.';
const USED = 'used';
const TO_DELETE = 'delete';

/** A page that lost the network may never get SQLite. The library would wait for it for ever. */
const PATIENCE_MS = 20_000;

const inTurn = createTurns();
const opened = new Set<SQLiteDatabase>();
let isRunning = false;

/**
 * The phone and the browser share this form: the library runs SQLite in a worker there, on files of the page's origin.
 * One page at a time can hold them, so in a second tab the database does not open.
 */
export const openDatabase: OpenDatabase = (name) =>
  inTurn(() => {
    const tooLate = new Promise<never>((_, reject) => {
      setTimeout(() => reject(new Error('SQLite did not start.')), PATIENCE_MS);
    });
    return Promise.race([open(name), tooLate]);
  });

async function open(name: string): Promise<Database> {
  if ((await storage.read(NOTE + name)) === TO_DELETE) await deleteFiles(name);
  await storage.write(NOTE + name, USED);
  const { openDatabaseAsync } = await import('expo-sqlite');
  const db = await openDatabaseAsync(name);
  isRunning = true;
  opened.add(db);
  return databaseOf(db);
}

async function close(db: SQLiteDatabase) {
  if (opened.delete(db)) await db.closeAsync();
}

export const deleteDatabases: DeleteDatabases = () =>
  inTurn(async () => {
    const notes = await storage.keys(NOTE);
    await Promise.allSettled(notes.map((note) => storage.write(note, TO_DELETE)));
    await Promise.allSettled([...opened].map(close));
    if (isRunning || !deleteDatabaseFolder) {
      for (const note of notes) await deleteFiles(note.slice(NOTE.length)).catch(() => {});
    } else {
      await deleteDatabaseFolder().then(
        () => storage.remove(...notes),
        () => {},
      );
    }
  });

/** SQLite would take what an old database left beside its file for a part of the new one. */
async function deleteFiles(name: string) {
  const { deleteDatabaseAsync } = await import('expo-sqlite');
  for (const part of ['-journal', '-wal', '-shm', '']) {
    await deleteDatabaseAsync(name + part).catch((error: unknown) => {
      if (!/not found/.test(String(error))) throw error; // a phone says so when there is none
    });
  }
  await storage.remove(NOTE + name);
}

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
    close: () => close(db),
  };
}
