/*
 * Runs migration files against a real database and checks their order, their record, their errors
 * and their rights, then how a script is split into statements. The tests share one folder and one
 * database: `put` writes a file, `run` migrates whatever the folder holds. Files stay from one
 * test to the next, so a test has to overwrite both `1_a.sql` and `2_b.sql` before it runs them.
 */
import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import type { Database } from './database';
import { freshDatabase } from './fresh';
import { migrate } from './migrations';
import { splitScript } from './script';

let folder: string;
let db: Database;
beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'velmora-migrations-'));
  // The folder is still empty, so the database has the platform prepared but none of these
  // migrations. Without an address it is the embedded one.
  db = await freshDatabase(folder, process.env.VELMORA_TEST_DATABASE || null);
});
// With the record left in place, the next test's `1_a.sql` would count as changed; with the tables
// left, creating them again would fail. Anything else that a migration makes stays.
beforeEach(() => db.exec('delete from supabase_migrations.schema_migrations; drop table if exists a, b'));
afterAll(async () => {
  await db.close();
  await rm(folder, { recursive: true });
});

const put = (name: string, sql: string) => writeFile(join(folder, name), sql);
const run = () => migrate(db, folder);

it('runs each migration once, in order, and keeps the record of the hosted tool', async () => {
  // Written first but dependent on `a`, so running the files in any order but that of their
  // numbers fails.
  await put('2_b.sql', 'create table b as select * from a;');
  await put('1_a.sql', '-- first\ncreate table a (x int);\ninsert into a values (1);');
  await run();
  // A second run of either file would fail, because its table exists.
  await run();
  expect((await db.query('select * from b')).rows).toEqual([{ x: 1 }]);
  expect((await db.query('select * from supabase_migrations.schema_migrations order by 1')).rows).toEqual([
    { version: '1', name: 'a', statements: ['create table a (x int)', 'insert into a values (1)'] },
    { version: '2', name: 'b', statements: ['create table b as select * from a'] },
  ]);
  await put('1_a.sql', '/* first */ create table a (x int);\n\n-- one row\ninsert into a values (1)');
  await run(); // comments between statements may change
  await put('1_a.sql', 'create table a (x int);\n\ninsert into a values (2);');
  await expect(run()).rejects.toThrow(/1_a\.sql:3: changed after it ran/);
  // Here a recorded statement is gone, so it has no line of its own in the file that the error
  // could name.
  await put('1_a.sql', 'create table a (x int);');
  await expect(run()).rejects.toThrow(/1_a\.sql:1: changed after it ran/);
});

it('undoes a migration that fails, and names file, line and reason', async () => {
  // The test before left a file here that reads from `a`.
  await put('2_b.sql', '');
  // Gives the message from the file name on, since the temporary folder in front of it differs on
  // each run. A script that passes by mistake gives a text that matches none of the expectations.
  const failing = async (sql: string) => {
    await put('1_a.sql', sql);
    return run().then(
      () => 'it ran',
      (error: Error) => error.message.replace(/^.*1_a/, '1_a'),
    );
  };
  expect(await failing('create table a (x int);\n\n-- why\ncreate table b (\n  y nothing\n);')).toBe(
    '1_a.sql:5: type "nothing" does not exist',
  );
  // A violated constraint has no place in the text, so the line is where the statement starts. The
  // detail from Postgres follows on a line of its own.
  expect(await failing('create table a (x int unique);\ninsert into a values (1), (1);')).toBe(
    '1_a.sql:2: duplicate key value violates unique constraint "a_x_key"\n  Key (x)=(1) already exists.',
  );
  expect(await failing('create table a ();\ndo $$\nbegin\n  perform 1 / 0;\nend $$;')).toMatch(
    '1_a.sql:4: division by zero',
  );
  expect(await failing('create table a ();\n/* never ends;\ncreate table b ();')).toMatch(
    '1_a.sql:2: unterminated /* comment',
  );
  // A `commit` that went through would keep table `a` even if a later statement failed.
  expect(await failing('create table a ();\ncommit;')).toMatch('1_a.sql:2: a migration is one transaction already');
  // Each script above creates `a` before the part that fails, so its absence shows that the
  // earlier statements were undone as well.
  expect((await db.query(`select to_regclass('a') as a`)).rows).toEqual([{ a: null }]);
});

const runOne = async (sql: string) => {
  await put('1_a.sql', sql);
  await put('2_b.sql', '');
  await run();
};

it.each([
  ['create table auth.mine ()', 'permission denied for schema auth'],
  ['create table storage.mine ()', 'permission denied for schema storage'],
  ['create function realtime.mine() returns int return 1', 'permission denied for schema realtime'],
  ['alter table auth.users add column mine int', 'must be owner of table users'],
  ['alter table storage.objects disable row level security', 'must be owner of table objects'],
  ['set session_replication_role = replica', 'permission denied to set parameter'],
])('refuses a migration what a hosted project refuses: %s', async (sql, refusal) => {
  // A string matches any part of the message, so the file and line in front don't matter.
  await expect(runOne(sql)).rejects.toThrow(refusal);
});

// The cases leave their objects in the shared database. The name `mine` can come back because each
// one is of another kind or belongs to another table.
it.each([
  'create extension if not exists pgcrypto with schema extensions',
  'create schema mine; create table mine.a (u uuid references auth.users on delete cascade)',
  `insert into auth.users (id, email) values (gen_random_uuid(), 'a@velmora.test'); delete from auth.users`,
  `insert into storage.buckets (id, name) values ('mine', 'mine')`,
  'create policy mine on storage.objects for select to authenticated using (true)',
  'create policy "on a" on realtime.messages for select to authenticated using (true)',
  `create function mine() returns trigger language plpgsql as 'begin return new; end';
   create trigger mine before insert on storage.objects for each row execute function mine();
   create trigger mine before insert on auth.users for each row execute function mine()`,
  'create table a (x int); alter publication supabase_realtime add table a',
])('lets a migration do what it may on a hosted project: %s', async (sql) => {
  await expect(runOne(sql)).resolves.toBeUndefined();
});

it('keeps the settings that a migration makes out of later sessions', async () => {
  // A plain `set` outlasts the commit of its transaction, and the embedded database has a single
  // connection, so the query below would see whatever was not reset.
  await runOne(`set search_path = ''; create table public.a (); set role anon`);
  expect(
    (await db.query(`select current_setting('search_path') as path, current_setting('role') as role`)).rows,
  ).toEqual([{ path: 'public,extensions', role: 'none' }]);
});

it('finds the end of a statement', () => {
  // Each statement hides semicolons or an `end` where a simple search would stop: in quotes with
  // escapes, in one dollar quote inside another, in a `case` within `begin atomic`, and in nested
  // comments. The `$1` must not pass for the start of a dollar quote.
  const statements = [
    `select ';', E'\\';''', "a;b"`,
    'create function f() returns int language plpgsql as $a$ begin; $$;$$ end; $a$',
    'create function g() returns int begin atomic select 1; select case when true then 2 end; end',
    'select $1 -- a; b\n + /* c; /* d; */ */ 2',
  ];
  const script = `-- x;\n${statements.join(';\n/* y; /* z */ ; */ ')}\n;; -- end`;
  expect(splitScript(script)).toEqual([2, 3, 4, 5].map((line, i) => ({ text: statements[i], line })));
});
