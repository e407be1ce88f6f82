/*
 * Asks the Postgres catalogs about rules that have to hold for whatever the migrations make, so a
 * new table is checked without a change here. The first two queries list offenders: an unexpected
 * row names the object at fault. The last test makes new objects itself and tries them as
 * different callers.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { Database } from '../../local/database/database';
import { preparePlatform } from '../../local/database/platform';
import { as, freshDatabase } from './kit';

let db: Database;
beforeAll(async () => void (db = await freshDatabase()));
afterAll(() => db.close());

// Every schema that the migrations make, those still to come too.
const OURS = `(select oid from pg_namespace where nspowner = 'project_owner'::regrole and nspname <> 'extensions')`;

// Row-level security is asked of tables alone, while rights of strangers are also looked for on
// views and foreign tables and down to single columns.
it('leaves no table open and no procedure to strangers', async () => {
  const { rows } = await db.query(`
    select c.oid::regclass::text as name, r as role from pg_class c, unnest(array['anon', 'authenticated']) r
      where c.relnamespace in ${OURS} and c.relkind in ('r', 'p', 'v', 'm', 'f') and r = 'anon'
        and (has_any_column_privilege(r, c.oid, 'select, insert, update') or has_table_privilege(r, c.oid, 'delete, truncate'))
    union all select c.oid::regclass::text, 'everybody' from pg_class c where c.relnamespace in ${OURS} and c.relkind in ('r', 'p') and not c.relrowsecurity
    union all select p.oid::regprocedure::text, 'anon' from pg_proc p
      where p.pronamespace in ${OURS} and has_function_privilege('anon', p.oid, 'execute')`);
  expect(rows).toEqual([{ name: 'check_request()', role: 'anon' }]); // asked before each request, theirs too
});

// An index helps only if it starts with the first column of the key and has no condition. `indkey`
// counts from 0 and `conkey` from 1, so both subscripts mean the first column.
it('has an index for each foreign key, or closing a room would read whole tables', async () => {
  const { rows } = await db.query(`
    select k.conrelid::regclass::text as name, k.conname from pg_constraint k
    where k.contype = 'f' and k.connamespace in ${OURS}
      and not exists (select from pg_index i where i.indrelid = k.conrelid and i.indkey[0] = k.conkey[1] and i.indpred is null)`);
  expect(rows).toEqual([]);
});

it('gives new tables and procedures to nobody until a migration says so', async () => {
  await db.exec('delete from local.platform_files');
  await preparePlatform(db); // as on old data, once those files have changed
  // Default privileges depend on the role that creates an object, so these have to be made as the
  // owner.
  await db.exec(`set role project_owner; create table public.later (x int);
    create function public.later() returns int language sql as 'select 1'; reset role`);
  for (const person of [null, 'ada00001-0000-4000-8000-000000000000']) {
    for (const statement of ['select * from later', 'insert into later values (1)', 'select later()']) {
      await expect(as(db, person)(statement)).rejects.toMatchObject({ code: '42501' });
    }
  }
});
