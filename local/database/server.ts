import { setTimeout as sleep } from 'node:timers/promises';
import { Client, Pool, type PoolClient, type QueryResult } from 'pg';
import type { Database, Queryable } from './database';
import { quoteName } from './quoting';
import { READERS, SESSION, refuseNul, writeValue } from './values';

const CHANGES = new Set(['INSERT', 'UPDATE', 'DELETE', 'MERGE', 'COPY']);
/** Between two tries to listen again. */
const RETRY_MS = 1000;

/** Postgres on a server. */
export async function openServer(address: string): Promise<Database> {
  const config = {
    connectionString: address,
    options: Object.entries(SESSION)
      .map(([name, value]) => `-c ${name}=${value}`)
      .join(' '),
    types: { getTypeParser: (type: number) => READERS[type] ?? String },
  };
  const pool = new Pool(config);
  // Without a listener a cut connection would end the process; the next query opens another.
  pool.on('error', () => {}).on('connect', (client) => client.on('error', () => {}));
  try {
    await pool.query('select');
  } catch (error) {
    await pool.end();
    throw error;
  }
  return {
    kind: 'server',
    ...queryable(pool),
    async transaction(work) {
      const client = await pool.connect();
      let broken = false;
      try {
        await client.query('begin');
        const result = await work(queryable(client));
        const { command } = await client.query('commit');
        if (command === 'COMMIT') return result;
        // A statement failed and `work` went on as if it had not.
        throw Object.assign(new Error('Transaction was rolled back instead of committed'), { code: '25P02' });
      } catch (error) {
        await client.query('rollback').catch(() => (broken = true));
        throw error;
      } finally {
        client.release(broken);
      }
    },
    listen: (channel, hear, missed) => listen(config, channel, hear, missed),
    close: () => pool.end(),
  };
}

/** Listens on a connection of its own, and on a new one when that is cut. */
async function listen(config: object, channel: string, hear: (payload: string) => void, missed = () => {}) {
  async function open() {
    const client = new Client({ ...config, keepAlive: true });
    client.on('error', () => {}).on('notification', ({ payload }) => hear(payload ?? ''));
    try {
      await client.connect();
      await client.query(`listen ${quoteName(channel)}`);
    } catch (error) {
      await client.end();
      throw error;
    }
    return client.once('end', () => void reopen());
  }
  async function reopen() {
    while (!released) {
      await sleep(RETRY_MS, undefined, { ref: false });
      const opened = released ? null : await open().catch(() => null);
      if (!opened) continue;
      client = opened;
      if (released) await client.end();
      else missed();
      return;
    }
  }
  let released = false;
  let client = await open();
  return async () => {
    released = true;
    await client.end();
  };
}

function queryable(pg: Pool | PoolClient): Queryable {
  return {
    async query<Row>(sql: string, values: readonly unknown[] = []) {
      refuseNul(sql);
      const wanted = { text: sql, values: values.map(writeValue), queryMode: 'extended' };
      const { rows, rowCount, command } = await pg.query(wanted);
      return { rows: rows as Row[], affected: CHANGES.has(command) ? (rowCount ?? 0) : 0 };
    },
    exec: async (sql) => void (await batch(pg, sql)),
    batch: async <Row>(sql: string) => ((await batch(pg, sql)).at(-1)?.rows ?? []) as Row[],
  };
}

async function batch(pg: Pool | PoolClient, sql: string): Promise<QueryResult[]> {
  refuseNul(sql);
  return [await pg.query(sql)].flat() as QueryResult[]; // several statements answer a list
}
