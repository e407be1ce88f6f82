/*
 * Loads SQLite as WebAssembly and wraps its C functions, so that once loaded each call answers
 * synchronously. `loadSqlite` gives `openDatabase`, whose `prepare` gives statements that are
 * bound, stepped and read. `call` and `text` differ in the kind of answer they expect. All
 * statements of a database share the cell `out`, so a pointer written there has to be read before
 * the next `prepare`.
 */
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { resolve } from 'node:path';

const require = createRequire(import.meta.url);
/**
 * Resolved from the working directory, so the program has to start where `node_modules` lies.
 */
const BUILD = resolve('node_modules/expo-sqlite/web/wa-sqlite/wa-sqlite');

const ROW = 100;
const DONE = 101;
const READ_WRITE_CREATE = 6;
const COPY = -1; // the bytes may go before the statement runs
const [INTEGER, FLOAT, TEXT, BLOB] = [1, 2, 3, 4];

type Argument = string | number;
type Answer = { number: number; string: string };
type Sqlite = {
  HEAPU8: Uint8Array;
  getValue(place: number, type: '*'): number;
  ccall<Kind extends keyof Answer>(name: string, kind: Kind, kinds: string[], args: Argument[]): Answer[Kind];
};

export type Database = ReturnType<Awaited<ReturnType<typeof loadSqlite>>>;
export type Statement = ReturnType<Database['prepare']>;

/**
 * The SQLite that expo-sqlite has for browsers, which there runs in a worker. Called directly it can answer at once, as
 * a phone's does. Gives a function that opens a new database in memory.
 */
export async function loadSqlite() {
  const sqlite: Sqlite = await require(BUILD)({ wasmBinary: readFileSync(`${BUILD}.wasm`) });
  const ask =
    <Kind extends keyof Answer>(kind: Kind) =>
    (name: string, ...args: Argument[]) => {
      // `typeof` yields 'number' or 'string', which are the very names that `ccall` uses for its
      // argument types.
      const kinds = args.map((value) => typeof value);
      return sqlite.ccall(`sqlite3_${name}`, kind, kinds, args);
    };
  const call = ask('number');
  const text = ask('string');

  return function openDatabase() {
    // Four bytes hold one pointer of 32-bit WebAssembly.
    const out = call('malloc', 4);
    call('open_v2', ':memory:', out, READ_WRITE_CREATE, 0);
    const database = sqlite.getValue(out, '*');

    function must(code: number) {
      // The message belongs to the latest failed call on the database, so it is read before
      // another call can replace it.
      if (![0, ROW, DONE].includes(code)) throw new Error(text('errmsg', database));
      return code;
    }

    function prepare(sql: string) {
      // -1 reads the text up to its end. The last 0 declines the pointer to the rest, so SQL after
      // the first statement is ignored here.
      must(call('prepare_v2', database, sql, -1, out, 0));
      const statement = sqlite.getValue(out, '*');
      const columns = <Value>(read: (i: number) => Value) =>
        Array.from({ length: call('column_count', statement) }, (_, i) => read(i));

      function valueAt(i: number) {
        const type = call('column_type', statement, i);
        // Doubles hold whole numbers exactly up to 2^53, so a time in milliseconds survives, which
        // 32 bits would cut.
        if (type === INTEGER || type === FLOAT) return call('column_double', statement, i);
        if (type === TEXT) return text('column_text', statement, i);
        if (type !== BLOB) return null;
        const start = call('column_blob', statement, i);
        // Copies the bytes, because SQLite's pointer holds just until the next step, reset or
        // finalize.
        return sqlite.HEAPU8.slice(start, start + call('column_bytes', statement, i));
      }
      const step = () => (must(call('step', statement)) === ROW ? columns(valueAt) : null);

      /** Parameters come by their name, or by their place from 0. */
      function bind(key: string, value: unknown) {
        // SQLite counts parameters from 1, so key '0' becomes 1. Other keys are looked up with
        // their prefix, as in `$id`.
        const at = /^\d+$/.test(key) ? Number(key) + 1 : call('bind_parameter_index', statement, key);
        if (value === null || value === undefined) return call('bind_null', statement, at);
        if (typeof value === 'number' || typeof value === 'boolean') {
          const number = Number(value);
          // `| 0` wraps to 32 bits: 5 stays 5 and goes as an integer, while 3000000000 turns
          // negative and 1.5 becomes 1, so both go as doubles.
          return call(number === (number | 0) ? 'bind_int' : 'bind_double', statement, at, number);
        }
        const bytes = Buffer.from(value as string);
        // The extra byte matters for an empty text: SQLite allocates nothing for 0 bytes, and a
        // null pointer would bind NULL instead of ''.
        const place = call('malloc', bytes.length + 1); // long texts have no room among the arguments of a call
        // Allocating can grow the memory and replace its view, so `HEAPU8` is looked up
        // afterwards.
        sqlite.HEAPU8.set(bytes, place);
        call(typeof value === 'string' ? 'bind_text' : 'bind_blob', statement, at, place, bytes.length, COPY);
        return call('free', place);
      }

      return {
        step,
        run(values: object, blobs: object) {
          // SQLite refuses to bind to a statement that is still under way.
          call('reset', statement);
          for (const [key, value] of Object.entries({ ...values, ...blobs })) bind(key, value);
          // The first step carries out a write, so the row id and the changes are read after it.
          // It also uses up the first row, and `getAll` goes on behind it.
          const firstRowValues = step() ?? [];
          const lastInsertRowId = call('last_insert_rowid', database);
          return { firstRowValues, lastInsertRowId, changes: call('changes', database) };
        },
        getAll() {
          const rows = [];
          for (let row = step(); row; row = step()) rows.push(row);
          return rows;
        },
        getColumnNames: () => columns((i) => text('column_name', statement, i)),
        reset: () => void call('reset', statement),
        finalize: () => void call('finalize', statement),
      };
    }
    return { prepare, exec: (sql: string) => void must(call('exec', database, sql, 0, 0, 0)) };
  };
}
