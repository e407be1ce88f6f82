import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';
import type { Database, Queryable } from './database';
import { faultAt, runStatement, splitScript, type Statement } from './script';

type Record = { version: string; statements: string[] | null };

/**
 * Runs what is new in a folder of migrations, in order, each in a transaction of its own together with its record. The
 * records are those of Supabase's own tool, so it and this backend agree on what ran.
 */
export async function migrate(db: Database, folder: string): Promise<void> {
  await db.exec(`
    create schema if not exists supabase_migrations;
    create table if not exists supabase_migrations.schema_migrations (
      version text not null primary key, statements text[], name text
    );
  `);
  const { rows } = await db.query<Record>('select version, statements from supabase_migrations.schema_migrations');
  const records = new Map(rows.map((record) => [record.version, record]));
  const files = (await readdir(folder)).filter((file) => file.endsWith('.sql')).sort();
  for (const [i, name] of files.entries()) {
    const file = join(folder, name);
    const [, version, title] = /^(\d+)_(.*)\.sql$/.exec(name) ?? [];
    if (!version) throw new Error(`${name}: a migration is named <time>_<name>.sql`);
    if (files[i - 1]?.startsWith(`${version}_`)) throw new Error(`${name}: ${files[i - 1]} has the same time`);
    const statements = splitScript(await readFile(file, 'utf8'));
    const record = records.get(version);
    if (record) assertUnchanged(file, statements, record);
    else {
      await db.transaction(async (tx) => {
        await runAsOwner(tx, file, statements);
        await tx.query(
          'insert into supabase_migrations.schema_migrations (version, name, statements) values ($1, $2, $3)',
          [version, title, statements.map(({ text }) => text)],
        );
      });
    }
  }
}

function assertUnchanged(file: string, statements: Statement[], { statements: recorded }: Record): void {
  if (!recorded) return;
  const ran = splitScript(recorded.join(';\n'));
  const changed = statements.findIndex(({ text }, i) => text !== ran[i]?.text);
  if (changed < 0 && ran.length === statements.length) return;
  const line = (statements[changed] ?? statements.at(-1))?.line ?? 1;
  throw faultAt(file, line, 'changed after it ran. Put the change into a new migration, or start over with --fresh.');
}

// A hosted project lets its migrations manage these policies, although other roles own the tables.
const SERVICE_POLICY =
  /^(create|alter|drop)\s+policy\s[^]*?\son\s+("?storage"?\."?(objects|buckets)|"?realtime"?\."?messages)\b/i;
// Settings of the API hang on its role there. Here the API finds them in the records, for few may set them.
const API_SETTING = /^alter\s+role\s+authenticator\s+set\s+pgrst\./i;
const TRANSACTION = /^(begin|start\s+transaction|commit|end|rollback|abort)\b/i;

/** Runs a script with the rights that migrations have on a hosted project. Leaves the session's settings as they were. */
export async function runAsOwner(tx: Queryable, file: string, statements: Statement[]): Promise<void> {
  for (const statement of statements) {
    if (TRANSACTION.test(statement.text)) {
      throw faultAt(file, statement.line, 'a migration is one transaction already; leave this line out.');
    }
    if (API_SETTING.test(statement.text)) continue;
    await tx.exec(`set role ${SERVICE_POLICY.test(statement.text) ? 'none' : 'project_owner'}`);
    await runStatement(tx, file, statement);
  }
  await tx.exec('reset all; reset session authorization'); // the latter resets the role too
}
