import { PGlite, type Transaction } from '@electric-sql/pglite';
import { pgcrypto } from '@electric-sql/pglite/contrib/pgcrypto';
import { existsSync } from 'node:fs';
import { rename, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { escapeIdentifier } from 'pg';
import project from '../../package.json';
import { clock } from './clock';
import type { Database, Queryable } from './database';
import { lockFolder } from './lock';
import { snapshot } from './snapshots';
import { READERS, SESSION, refuseNul, writeValue } from './values';

/** The version of the embedded Postgres; its files fit no other. */
export const ENGINE = project.devDependencies['@electric-sql/pglite'];

const START = [
  ...PGlite.defaultStartParams,
  ...Object.entries({
    ...SESSION,
    shared_buffers: '16MB', // all of it is cleared at every start
    max_stack_depth: '200kB', // what JavaScript's own stack can bear
  }).flatMap(([name, value]) => ['-c', `${name}=${value}`]),
];

/** Postgres in this process: in a folder, or in memory when there is none, then perhaps from a snapshot. */
export async function openEmbedded(folder: string | null, data?: Blob): Promise<Database & { dump(): Promise<Blob> }> {
  const unlock = folder ? await lockFolder(folder) : () => {};
  const heard = new Map<string, Set<(payload: string) => void>>();
  let engine: Engine;
  try {
    engine = await start(folder, data);
  } catch (error) {
    unlock();
    throw error;
  }
  engine.pg.onNotification(tell);

  function tell(channel: string, payload: string) {
    for (const hear of heard.get(channel) ?? []) hear(payload);
  }

  /**
   * A statement that overruns JavaScript's stack leaves the engine in pieces. As a server does after a crash, it starts
   * again from what was committed.
   */
  async function recover() {
    const { pg } = engine;
    const left = folder ? undefined : await pg.dumpDataDir('none', false);
    await pg.fs?.closeFs();
    engine = await start(folder, left);
    engine.pg.onNotification(tell);
    for (const channel of heard.keys()) await engine.pg.exec(`listen ${escapeIdentifier(channel)}`);
  }

  let last: Promise<unknown> = Promise.resolve();
  /** There is one connection, so whoever comes later waits. */
  function inTurn<T>(work: (engine: Engine) => Promise<T>): Promise<T> {
    const done = last.then(async () => {
      try {
        return await work(engine);
      } catch (error) {
        throw engine.crash ?? error;
      } finally {
        if (engine.crash) await recover();
      }
    });
    last = done.catch(() => {});
    return done;
  }

  const once = <T>(work: (tx: Queryable) => Promise<T>) => inTurn((now) => work(queryable(now, now.pg)));
  return {
    kind: 'embedded',
    query: (sql, values) => once((tx) => tx.query(sql, values)),
    exec: (sql) => once((tx) => tx.exec(sql)),
    batch: (sql) => once((tx) => tx.batch(sql)),
    transaction: (work) =>
      inTurn((now) =>
        now.pg.transaction(async (tx) => {
          const result = await work(queryable(now, tx));
          if (now.crash) throw now.crash;
          return result;
        }),
      ),
    async listen(channel, hear) {
      const hearers = heard.get(channel) ?? new Set();
      heard.set(channel, hearers.add(hear));
      await once((tx) => tx.exec(`listen ${escapeIdentifier(channel)}`));
      return async () => void hearers.delete(hear);
    },
    dump: () => inTurn(({ pg }) => pg.dumpDataDir('none')),
    close: () => inTurn(({ pg }) => pg.close()).finally(unlock),
  };
}

type Engine = { pg: PGlite; crash: Error | null };

async function start(folder: string | null, loadDataDir?: Blob): Promise<Engine> {
  if (folder && !existsSync(join(folder, 'PG_VERSION'))) await create(folder);
  const pg = await PGlite.create({
    dataDir: folder ?? 'memory://',
    loadDataDir: folder ? undefined : (loadDataDir ?? (await emptyData())),
    extensions: { pgcrypto, clock },
    startParams: START,
    serializers: { 16: String, 17: String }, // values arrive as text; these two would check it themselves
  });
  pg.parsers = READERS;
  const engine: Engine = { pg, crash: null };
  const loop = pg.Module._PostgresMainLoopOnce;
  pg.Module._PostgresMainLoopOnce = () => {
    try {
      loop();
    } catch (error) {
      // This number is how the engine leaves a statement that failed in the ordinary way.
      if ((error as { status?: number }).status !== 100) {
        const [code, reason] =
          error instanceof RangeError
            ? ['54001', 'stack depth limit exceeded']
            : ['57P02', 'the embedded database crashed and started again'];
        engine.crash = Object.assign(new Error(reason, { cause: error }), { code });
      }
      throw error;
    }
  };
  return engine;
}

/** New data comes under its name when it is complete, so that a start cut short leaves nothing half done. */
async function create(folder: string): Promise<void> {
  const unfinished = `${folder}.new`;
  await rm(unfinished, { recursive: true, force: true });
  const pg = await PGlite.create({ dataDir: unfinished, loadDataDir: await emptyData() });
  await pg.close();
  await rename(unfinished, folder);
}

/** Data without anything in it takes seconds to make and is always the same. */
const emptyData = () =>
  snapshot('empty', ENGINE, async () => {
    const pg = await PGlite.create({ initDbStartParams: ['--wal-segsize=1'] }); // megabytes; 16 only take long to copy
    return pg.dumpDataDir('none').finally(() => pg.close());
  });

function queryable(engine: Engine, pg: PGlite | Transaction): Queryable {
  async function run<T>(sql: string, work: () => Promise<T>): Promise<T> {
    refuseNul(sql);
    if (engine.crash) throw engine.crash;
    const result = await work();
    if (engine.crash) throw engine.crash;
    return result;
  }
  return {
    async query<Row>(sql: string, values: readonly unknown[] = []) {
      const { rows, affectedRows } = await run(sql, () => pg.query<Row>(sql, values.map(writeValue)));
      return { rows, affected: affectedRows ?? 0 };
    },
    exec: async (sql) => void (await run(sql, () => pg.exec(sql))),
    batch: async <Row>(sql: string) => ((await run(sql, () => pg.exec(sql))).at(-1)?.rows ?? []) as Row[],
  };
}
