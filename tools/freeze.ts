import { createHash } from 'node:crypto';
import { readdir, readFile, writeFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import type { Database } from '../local/database/database';
import { freshDatabase } from '../local/database/fresh';
import { readFlags } from './flags';
import { formatted } from './formatted';

const placeOf = (path: string) => fileURLToPath(new URL(path, import.meta.url));
const MIGRATIONS = placeOf('../supabase/migrations/');
const FILE = placeOf('../supabase/frozen.json');

const USAGE = `npm run freeze

Notes each migration and the arguments of each procedure in supabase/frozen.json. Do it before a migration reaches a
server that people use: the server never runs it again, and installed apps go on calling as they do. From then on a test
holds both.`;

/** The arguments of each procedure that the app may call, as "p_room uuid"; one that can be left out ends in "?". */
type Procedures = Record<string, string[]>;

/** What servers have run already, by file, and what installed apps call. */
export type Frozen = { migrations: Record<string, string>; procedures: Procedures };

export async function readMigrations(): Promise<Record<string, string>> {
  const names = (await readdir(MIGRATIONS)).filter((name) => name.endsWith('.sql')).sort();
  const marks = names.map(async (name) => {
    const text = (await readFile(MIGRATIONS + name, 'utf8')).replaceAll('\r\n', '\n');
    return [name, createHash('sha256').update(text).digest('hex')] as const;
  });
  return Object.fromEntries(await Promise.all(marks));
}

export async function readProcedures(db: Database): Promise<Procedures> {
  const { rows } = await db.query<{ name: string; args: string[] }>(PROCEDURES);
  return Object.fromEntries(rows.map(({ name, args }) => [name, args]));
}

const PROCEDURES = `
  select p.proname as name, array(
    select concat(a.name, ' ', format_type(a.type, null), case when a.place > p.pronargs - p.pronargdefaults then '?' end)
    from unnest(p.proargnames[:p.pronargs], p.proargtypes::oid[]) with ordinality a (name, type, place)
    order by a.place) as args
  from pg_proc p
  where p.pronamespace = 'public'::regnamespace and p.prokind = 'f' and p.prorettype <> 'trigger'::regtype
    and not exists (select from pg_depend where objid = p.oid and classid = 'pg_proc'::regclass and deptype = 'e')
    and (has_function_privilege('authenticated', p.oid, 'execute') or has_function_privilege('anon', p.oid, 'execute'))
  order by p.proname collate "C"`;

/** The procedures that installed apps could no longer call. What they send must be taken, and nothing more be asked for. */
export function brokenCalls(frozen: Procedures, now: Procedures): string[] {
  const isTaken = (arg: string, args: string[]) => args.includes(arg) || args.includes(`${arg}?`);
  return Object.keys(frozen).filter((name) => {
    const [before = [], after] = [frozen[name], now[name]];
    if (!after) return true;
    const isNew = (arg: string) => !before.includes(arg) && !before.includes(`${arg}?`);
    return !before.every((arg) => isTaken(arg, after)) || after.some((arg) => !arg.endsWith('?') && isNew(arg));
  });
}

async function main() {
  readFlags(USAGE, []);
  const db = await freshDatabase();
  const procedures = await readProcedures(db).finally(db.close);
  const before: Frozen = JSON.parse(await readFile(FILE, 'utf8'));
  const broken = brokenCalls(before.procedures, procedures);
  if (broken.length > 0) {
    console.error(`Installed apps could no longer call: ${broken.join(', ')}.`);
    process.exitCode = 1;
    return;
  }
  // What servers have run stays as noted, also when its file has been changed since.
  const frozen: Frozen = { migrations: { ...(await readMigrations()), ...before.migrations }, procedures };
  await writeFile(FILE, await formatted(FILE, JSON.stringify(frozen, null, 2)));
}

if (process.argv[1] === fileURLToPath(import.meta.url)) void main();
