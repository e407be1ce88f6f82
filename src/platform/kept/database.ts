import type { SQLiteDatabase, SQLiteExecuteAsyncResult } from 'expo-sqlite';
import { createTurns } from '@/turns';
import type { Database, DeleteDatabases, OpenDatabase, RenewDatabase, SqlValue } from './database.types';
import { deleteDatabaseFolder } from './databaseFolder';
import { storage } from './storage';

/** The library can't list its databases, so each has a note among the texts, which says whether it may still be used. */
const NOTE = 'velmora.stored.database.';
const USED = 'used';
const TO_DELETE = 'delete';

/** A page that lost the network may never get SQLite. The library would wait for it for ever. */
const PATIENCE_MS = 20_000;

/**
 * Each call here finishes its own statement. Otherwise the library would, in a page, look for unfinished ones while it
 * closes the database, and fail where nobody can catch it: whoever else has opened the database may have closed the
 * connection that they share.
 */
const OPTIONS = { finalizeUnusedStatementsBeforeClosing: false };

const inTurn = createTurns();
/** Every open connection, with the name of its database. */
const opened = new Map<Database, string>();
let isRunning = false;
/** Ends when the account that the databases belong to leaves the phone. Whoever asked for one before that gets none. */
let visit = new AbortController();

/**
 * The phone and the browser share this form: the library runs SQLite in a worker there, on files of the page's origin.
 * One page at a time can hold them, so in a second tab the database does not open.
 */
export const openDatabase: OpenDatabase = (name) => {
  const { signal } = visit;
  return inTurn(() => inTime(() => open(name), signal));
};

async function open(name: string): Promise<Database> {
  if ((await storage.read(NOTE + name)) === TO_DELETE) await deleteFiles(name);
  await storage.write(NOTE + name, USED);
  const { openDatabaseAsync } = await import('expo-sqlite');
  const db = databaseOf(await openDatabaseAsync(name, OPTIONS));
  isRunning = true;
  opened.set(db, name);
  return db;
}

export const renewDatabase: RenewDatabase = (name) => storage.write(NOTE + name, TO_DELETE);

function endVisit() {
  visit.abort();
  visit = new AbortController();
}

export const deleteDatabases: DeleteDatabases = () => {
  endVisit();
  return inTurn(async () => {
    const notes = await storage.keys(NOTE);
    await Promise.allSettled(notes.map((note) => storage.write(note, TO_DELETE)));
    await inTime(() => deleteNoted(notes)).catch(() => {}); // each that is left is deleted before it is opened again
    endVisit();
  });
};

async function deleteNoted(notes: string[]) {
  if (isRunning || !deleteDatabaseFolder) {
    for (const note of notes) await deleteFiles(note.slice(NOTE.length)).catch(() => {});
  } else {
    await deleteDatabaseFolder();
    await storage.remove(...notes);
  }
}

function inTime<T>(work: () => Promise<T>, signal?: AbortSignal): Promise<T> {
  return new Promise((resolve, reject) => {
    const giveUp = () => reject(new Error('SQLite did not answer, or the account has gone.'));
    if (signal?.aborted) return giveUp();
    signal?.addEventListener('abort', giveUp);
    const patience = setTimeout(giveUp, PATIENCE_MS);
    void work()
      .then(resolve, reject)
      .finally(() => clearTimeout(patience));
  });
}

/** SQLite would take what an old database left beside its file for a part of the new one. */
async function deleteFiles(name: string) {
  for (const [db, of] of Array.from(opened)) {
    if (of === name) await db.close().catch(() => {}); // in a page, whoever else opened it shares the connection
  }
  const { deleteDatabaseAsync } = await import('expo-sqlite');
  for (const part of ['-journal', '-wal', '-shm', '']) {
    await deleteDatabaseAsync(name + part).catch((error: unknown) => {
      if (!/not found/.test(String(error))) throw error; // a phone says so when there is none
    });
  }
  await storage.remove(NOTE + name);
}

function databaseOf(db: SQLiteDatabase): Database {
  const running = new Set<Promise<unknown>>();
  let isClosed = false;

  function call<Result>(work: () => Promise<Result>): Promise<Result> {
    if (isClosed) return Promise.reject(new Error('The database is closed.'));
    const done = work();
    running.add(done);
    const forget = () => void running.delete(done);
    done.then(forget, forget);
    return done;
  }

  const query = <Row, Result>(
    sql: string,
    values: readonly SqlValue[],
    read: (rows: SQLiteExecuteAsyncResult<Row>) => Result | Promise<Result>,
  ): Promise<Result> =>
    call(async () => {
      const statement = await db.prepareAsync(sql);
      try {
        return await read(await statement.executeAsync<Row>([...values]));
      } finally {
        // After a query has failed, closing it fails too, and says less about why. The library's own shortcuts tell only of
        // the second failure.
        await statement.finalizeAsync().catch(() => undefined);
      }
    });
  const exec = (sql: string) => call(() => db.execAsync(sql));

  const database: Database = {
    exec,
    run: (sql, values = []) => query(sql, values, ({ changes }) => changes),
    get: <Row>(sql: string, values: readonly SqlValue[] = []) =>
      query<Row, Row | null>(sql, values, (rows) => rows.getFirstAsync()),
    all: <Row>(sql: string, values: readonly SqlValue[] = []) =>
      query<Row, Row[]>(sql, values, (rows) => rows.getAllAsync()),
    async transaction(task) {
      await exec('begin');
      try {
        const result = await task();
        await exec('commit');
        return result;
      } catch (error) {
        await exec('rollback').catch(() => undefined); // the first failure is the one worth telling
        throw error;
      }
    },
    async close() {
      if (isClosed) return;
      isClosed = true;
      opened.delete(database);
      await Promise.allSettled(running); // closing frees what a running call still works on
      await db.closeAsync();
    },
  };
  return database;
}
