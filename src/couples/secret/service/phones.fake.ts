/*
 * Puts the service from `createSecretService` on phones that live in memory, with a server object
 * between them in place of the backend. Each phone has its own secrets map and database and
 * reaches the server through `backendFor`, which marks rows with their sender and hands them to
 * others only. All phones of a server share its `clock`, and their random source is passed in, so
 * a run can be repeated. Tests make a step fail through `step`, which runs before something is
 * stored, or through `server.answer`, which runs after the server has changed.
 */
import type { Database, SqlValue } from '@/platform/kept/database.types';
import type { Random } from '@/platform/kept/random.types';
import type { Secrets } from '@/platform/kept/secrets.types';
import { loadSqlite } from '../../../../e2e/phone/fake/sqlite';
import { BATCH, createSecretService, type Envelope, type PublishedKey, type SecretBackend } from './secretService';

/** The same chance in each run. */
export function seeded(seed: number) {
  let state = seed;
  // `>>> 0` wraps the state to 32 bits. The product stays below 2^53, so no digits are lost before
  // that. Callers get the upper 24 bits.
  const next = () => (state = (state * 1_664_525 + 1_013_904_223) >>> 0) >>> 8;
  // The typed array keeps the lowest 8 bits of each number, which are bits 13 to 20 of the state.
  const randomBytes = (count: number) => Uint8Array.from({ length: count }, () => next() >>> 5);
  const uuid = () => {
    const hex = [...randomBytes(16)].map((byte) => byte.toString(16).padStart(2, '0')).join('');
    return hex.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
  };
  return { below: (n: number) => next() % n, randomBytes, uuid } satisfies Random & { below: unknown };
}

export type Row = Envelope & { by: string };

/** What two phones write to one another through, as the backend has it. Tests change its keys and rows at will. */
export function createServer() {
  const keys = new Map<string, PublishedKey>();
  const rows: Row[] = [];
  /** Everything that ever came through, each once. */
  const seen = new Set<string>();
  const server = {
    keys,
    rows,
    seen,
    clock: Date.UTC(2026, 0, 2),
    /** Runs after each change, whose answer is lost when it throws. */
    answer: (_change: 'send' | 'publish' | 'remove') => {},
    readKey: (userId: string) => keys.get(userId) ?? null,
    backendFor,
  };
  // `answer` and `clock` are looked up on `server` at each call, so a test can replace them after
  // the phones were made. `keys` and `rows` have to be changed in place.
  function backendFor(me: string): SecretBackend {
    return {
      readKey: async (userId) => server.readKey(userId),
      async publish({ device, pub }) {
        keys.set(me, { device, pub });
        server.answer('publish');
      },
      async send(_room, id, envelope) {
        seen.add(envelope);
        // A second try with the same id adds no row, but still gets its answer.
        if (!rows.some((row) => row.id === id)) {
          rows.push({ id, envelope, created: new Date((server.clock += 1000)).toISOString(), by: me });
        }
        server.answer('send');
      },
      // ISO times of equal length sort as text. The filter makes a new array, so the caller can
      // remove rows while it walks through a batch.
      waiting: async (_room, _me, after) =>
        rows.filter(({ by, created }) => by !== me && (after === null || created > after)).slice(0, BATCH),
      async remove(id) {
        const at = rows.findIndex((row) => row.id === id);
        if (at >= 0) rows.splice(at, 1);
        server.answer('remove');
      },
    };
  }
  return server;
}

type Server = ReturnType<typeof createServer>;

export const sqliteLoads = loadSqlite();

/** The real thing, in memory. `step` runs before each change. */
async function databaseOf(step: () => void): Promise<Database> {
  const sqlite = (await sqliteLoads)();
  async function query(sql: string, values: readonly SqlValue[] = []) {
    // Whatever doesn't begin with a lower-case `select` counts as a change.
    if (!/^\s*select/.test(sql)) step();
    const statement = sqlite.prepare(sql);
    const { firstRowValues, changes } = statement.run({ ...values }, {});
    const names = statement.getColumnNames();
    // `run` has already taken the first row, so it goes back in front of the rest.
    const rows = firstRowValues.length > 0 ? [firstRowValues, ...statement.getAll()] : [];
    statement.finalize();
    return { changes, rows: rows.map((row) => Object.fromEntries(names.map((name, i) => [name, row[i]]))) };
  }
  return {
    exec: async (sql) => sqlite.exec(sql),
    run: async (sql, values) => (await query(sql, values)).changes,
    get: async <Found>(sql: string, values?: readonly SqlValue[]) =>
      ((await query(sql, values)).rows[0] ?? null) as Found | null,
    all: async <Found>(sql: string, values?: readonly SqlValue[]) => (await query(sql, values)).rows as Found[],
    transaction: (task) => task(),
    close: async () => {},
  };
}

/** Runs before anything is stored, which fails when it throws. */
export type Step = (where: 'secrets' | 'database') => void;

/** A person's phone. */
export function createPhone(me: string, server: Server, random: Random, step: Step = () => {}) {
  const held = new Map<string, string>();
  const secrets: Secrets = {
    read: async (key) => held.get(key) ?? null,
    // The step comes first, so when it throws the entry keeps its old text.
    async write(key, text) {
      step('secrets');
      held.set(key, text);
    },
    remove: async (key) => void held.delete(key),
    keys: async () => [...held.keys()],
  };
  const phone = { isHere: true, reports: [] as string[] };
  const database = databaseOf(() => step('database'));
  const service = createSecretService({
    backend: server.backendFor(me),
    secrets,
    openDatabase: () => database,
    random,
    // Moves the shared clock by 1 ms, so two readings in a row differ.
    now: () => (server.clock += 1),
    isHere: () => phone.isHere,
    report: (_, where) => void phone.reports.push(where),
  });
  return {
    me,
    phone,
    service,
    held,
    database,
    /** What the chat shows, the newest last. */
    said: async (room: string) => (await service.readChat(me, room)).lines.map(({ who, body }) => `${who}: ${body}`),
  };
}
