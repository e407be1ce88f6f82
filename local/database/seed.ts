import { readFile } from 'node:fs/promises';
import type { Database } from './database';
import { runAsOwner } from './migrations';
import { splitScript } from './script';

/** Fills new data with the sample people, once. Answers whether it has done so now. */
export async function seed(db: Database, file: string): Promise<boolean> {
  const statements = splitScript(await readFile(file, 'utf8'));
  return db.transaction(async (tx) => {
    await tx.exec(
      `create table if not exists supabase_migrations.seed_files (path text not null primary key, hash text)`,
    );
    const { rows } = await tx.query(
      'select from auth.users union all select from supabase_migrations.seed_files limit 1',
    );
    if (rows.length > 0) return false;
    await runAsOwner(tx, file, statements);
    await tx.query('insert into supabase_migrations.seed_files (path) values ($1)', ['supabase/seed.sql']);
    return true;
  });
}
