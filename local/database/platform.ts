import { createHash } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import type { Database } from './database';
import { runStatement, splitScript } from './script';

/** What a hosted project brings along: roles, `auth`, `storage`, `realtime`, `extensions`. Each file can run again. */
export const PLATFORM = ['./roles.sql', '../auth/schema.sql', '../storage/schema.sql', '../realtime/schema.sql'].map(
  (file) => fileURLToPath(new URL(file, import.meta.url)),
);

const AS_MAKER = `
  select set_config('role', 'project_owner', true) from pg_roles where rolname = current_user and not rolsuper`;

/** Runs those files that are new or have changed since they last ran. */
export async function preparePlatform(db: Database): Promise<void> {
  await db.exec(`
    create schema if not exists local;
    create table if not exists local.platform_files (name text primary key, hash text not null);
  `);
  const { rows } = await db.query<{ name: string; hash: string }>('select name, hash from local.platform_files');
  const ran = new Map(rows.map(({ name, hash }) => [name, hash]));
  for (const file of PLATFORM) {
    const sql = await readFile(file, 'utf8');
    const name = file.split(/[\\/]/).slice(-2).join('/');
    const hash = createHash('sha256').update(sql).digest('hex');
    if (ran.get(name) === hash) continue;
    await db.transaction(async (tx) => {
      // What a login without a superuser's rights makes has to belong to the project's owner; roles.sql tells why.
      if (file !== PLATFORM[0]) await tx.exec(AS_MAKER);
      for (const statement of splitScript(sql)) await runStatement(tx, file, statement);
      await tx.exec('set local role none');
      await tx.query(
        `insert into local.platform_files values ($1, $2) on conflict (name) do update set hash = excluded.hash`,
        [name, hash],
      );
    });
  }
}
