import { createHash, randomUUID } from 'node:crypto';
import { readdir, readFile } from 'node:fs/promises';
import { basename, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Database } from './database';
import { ENGINE, openEmbedded } from './embedded';
import { migrate } from './migrations';
import { PLATFORM, preparePlatform } from './platform';
import { openServer } from './server';
import { snapshot } from './snapshots';

const placeOf = (path: string) => fileURLToPath(new URL(path, import.meta.url));
const MIGRATIONS = placeOf('../../supabase/migrations');

/**
 * A database of its own with every migration and no rows: in memory, or on the Postgres server at this address, where it
 * is dropped when it is closed. Only the first call after a change of the SQL runs the files; later ones copy its result.
 */
export async function freshDatabase(migrations = MIGRATIONS, server: string | null = null): Promise<Database> {
  const state = await stateOf(migrations);
  return server === null ? fromSnapshot(migrations, state) : fromTemplate(migrations, state, server);
}

async function fromSnapshot(migrations: string, state: string): Promise<Database> {
  const ready = await snapshot('ready', state, async () => {
    const db = await openEmbedded(null);
    try {
      await prepare(db, migrations);
      // Nobody can reach the other databases, and every copy would carry them along.
      await db.exec('update pg_database set datistemplate = false');
      await db.exec('drop database template0');
      await db.exec('drop database template1');
      return await db.dump();
    } finally {
      await db.close();
    }
  });
  return openEmbedded(null, ready);
}

async function fromTemplate(migrations: string, state: string, server: string): Promise<Database> {
  const template = `velmora_template_${state}`;
  const name = `velmora_test_${randomUUID().replaceAll('-', '')}`;
  const addressOf = (database: string) => Object.assign(new URL(server), { pathname: `/${database}` }).href;
  const admin = await openServer(server);
  try {
    // One process makes the template, the others wait for it.
    await admin.transaction(async (tx) => {
      await tx.query(`select pg_advisory_xact_lock(hashtext('velmora_template'))`);
      const { rows } = await tx.query('select from pg_database where datname = $1', [template]);
      if (rows.length > 0) return;
      await admin.exec(`drop database if exists velmora_unfinished with (force)`);
      await admin.exec(`create database velmora_unfinished template template0 encoding 'UTF8' locale 'C.UTF-8'`);
      const db = await openServer(addressOf('velmora_unfinished'));
      await prepare(db, migrations).finally(db.close);
      await admin.exec(`alter database velmora_unfinished rename to ${template}`);
    });
    await admin.exec(`create database ${name} template ${template}`);
    await admin.exec(`grant create on database ${name} to project_owner`); // rights on a database are not copied
    const db = await openServer(addressOf(name));
    return {
      ...db,
      async close() {
        await db.close();
        await admin.exec(`drop database ${name} with (force)`);
        await admin.close();
      },
    };
  } catch (error) {
    await admin.close();
    throw error;
  }
}

async function prepare(db: Database, migrations: string) {
  await preparePlatform(db);
  await migrate(db, migrations);
}

/** Names everything that the prepared data depends on. */
async function stateOf(migrations: string): Promise<string> {
  const hash = createHash('sha256').update(ENGINE);
  const here = placeOf('.');
  const own = (await readdir(here)).filter((name) => !name.includes('.test.')).map((name) => join(here, name));
  const files = (await readdir(migrations))
    .filter((name) => name.endsWith('.sql'))
    .map((name) => join(migrations, name));
  for (const file of [...own, ...PLATFORM, ...files.sort()]) {
    hash.update(`${basename(file)}\n`).update(await readFile(file));
  }
  return hash.digest('hex').slice(0, 24);
}
