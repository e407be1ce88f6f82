/*
 * Holds the dump command in HOSTING.md against a freshly migrated database, so that a new schema
 * or a table filled by migrations must be added there too.
 */
import { readFileSync } from 'node:fs';
import { expect, it } from 'vitest';
import { freshDatabase } from './kit';

it('backs up each schema, but nothing that the migrations bring to the project where it comes back', async () => {
  const hosting = readFileSync(new URL('../../HOSTING.md', import.meta.url), 'utf8');
  const [, schemas, left] = / db dump .* -s (\S+) -x (\S+) /.exec(hosting) ?? [];
  const db = await freshDatabase();
  // The query below tells filled tables by reltuples, an estimate that analyze sets; without it
  // they might not count as filled.
  await db.exec('analyze');
  const { rows } = await db.query<{ ours: string; filled: string }>(`
    select string_agg(distinct nspname, ',') as ours,
      string_agg(nspname || '.' || relname, ',' order by nspname, relname) filter (where reltuples > 0) as filled
    from pg_class c join pg_namespace n on n.oid = relnamespace
    where relkind = 'r' and nspowner = 'project_owner'::regrole and nspname <> 'extensions'`);
  await db.close();
  expect({ schemas, left }).toEqual({ schemas: `auth,${rows[0]?.ours}`, left: rows[0]?.filled });
});
