import { PGlite, type Transaction } from '@electric-sql/pglite';
import { pgcrypto } from '@electric-sql/pglite/contrib/pgcrypto';
import { existsSync } from 'node:fs';
import { rename, rm } from 'node:fs/promises';
import { join } from 'node:path';
import project from '../../package.json';
import { clock } from './clock';
import type { Database, Queryable } from './database';
import { lockFolder } from './lock';
import { quoteName } from './quoting';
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
  let pg: PGlite;
  let crashed = false;

  async function begin(from?: Blob) {
    pg = await start(folder, from);
    crashed = false;
    watch(pg, () => (crashed = true));
    pg.onNotification((channel, payload) => {
      for (const hear of heard.get(channel) ?? []) hear(payload);
    });
    for (const channel of heard.keys()) await pg.exec(`listen ${quoteName(channel)}`);
  }

  /**
   * A statement that overruns JavaScript's stack leaves the engine in pieces. As a server does after a crash, it starts
   * again from what was committed.
   */
  async function recover() {
    const left = folder ? undefined : await pg.dumpDataDir('none', false);
    await pg.fs?.closeFs();
    await begin(left);
  }

  try {
    await begin(data);
  } catch (error) {
    unlock();
    throw error;
  }

  let last: Promise<unknown> = Promise.resolve();
  /** There is one connection, so whoever comes later waits. */
  function inTurn<T>(work: () => Promise<T>): Promise<T> {
    const done = last.then(async () => {
      try {
        return await work();
      } finally {
        if (crashed) await recover();
      }
    });
    last = done.catch(() => {});
    return done;
  }

  const once = <T>(work: (tx: Queryable) => Promise<T>) => inTurn(() => work(queryable(pg)));
  return {
    kind: 'embedded',
    query: (sql, values) => once((tx) => tx.query(sql, values)),
    exec: (sql) => once((tx) => tx.exec(sql)),
    batch: (sql) => once((tx) => tx.batch(sql)),
    transaction: (work) => inTurn(() => pg.transaction((tx) => work(queryable(tx)))),
    async listen(channel, hear) {
      const hearers = heard.get(channel) ?? new Set();
      heard.set(channel, hearers.add(hear));
      await once((tx) => tx.exec(`listen ${quoteName(channel)}`));
      return async () => void hearers.delete(hear);
    },
    dump: () => inTurn(() => pg.dumpDataDir('none')),
    close: () => inTurn(() => pg.close()).finally(unlock),
  };
}

async function start(folder: string | null, loadDataDir?: Blob): Promise<PGlite> {
  if (folder && !existsSync(join(folder, 'PG_VERSION'))) await create(folder);
  let reason = '';
  const pg = await PGlite.create({
    onStderr(line) {
      reason = /(?:FATAL|PANIC|DETAIL): +(.*)/.exec(line)?.[1] ?? reason;
      return false;
    },
    dataDir: folder ?? 'memory://',
    loadDataDir: folder ? undefined : (loadDataDir ?? (await emptyData())),
    extensions: { pgcrypto, clock },
    startParams: START,
    serializers: { 16: String, 17: String }, // values arrive as text; these two would check it themselves
  }).catch((error: Error) => {
    if (!folder || !reason) throw error;
    const hint = 'If another version made it, start over with --fresh.';
    throw new Error(`Postgres can't open the data in ${folder}: ${reason}\n${hint}`, { cause: error });
  });
  pg.parsers = READERS;
  return pg;
}

/**
 * Makes a crash fail the statement, and everything that comes after it. The engine itself would go on in the middle of
 * the statement, and commit the half that was done.
 */
function watch({ Module: engine }: PGlite, onCrash: () => void): void {
  const { _PostgresMainLoopOnce: run, stackRestore } = engine;
  let crash: Error | null = null;
  engine._PostgresMainLoopOnce = () => {
    if (crash) throw crash;
    try {
      run();
    } catch (error) {
      // This number is how the engine leaves a statement that failed in the ordinary way.
      if ((error as { status?: number }).status === 100) throw error;
      const [code, reason] =
        error instanceof RangeError
          ? ['54001', 'stack depth limit exceeded']
          : ['57P02', 'the embedded database crashed and started again'];
      crash = Object.assign(new Error(reason, { cause: error }), { code });
      onCrash();
      throw crash;
    }
  };
  // Called after every failure, outside the place where failures are swallowed.
  engine.stackRestore = (place) => {
    if (crash) throw crash;
    return stackRestore(place);
  };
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

function queryable(pg: PGlite | Transaction): Queryable {
  const exec = async (sql: string) => {
    refuseNul(sql);
    return pg.exec(sql);
  };
  return {
    async query<Row>(sql: string, values: readonly unknown[] = []) {
      refuseNul(sql);
      const { rows, affectedRows } = await pg.query<Row>(sql, values.map(writeValue));
      return { rows, affected: affectedRows ?? 0 };
    },
    exec: async (sql) => void (await exec(sql)),
    batch: async <Row>(sql: string) => ((await exec(sql)).at(-1)?.rows ?? []) as Row[],
  };
}
