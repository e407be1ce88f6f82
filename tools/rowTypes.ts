/*
 * Reads the catalogs of a freshly made database and writes what they say as TypeScript types for
 * the Supabase client. Five queries fetch types, columns, relationships, procedures and enums;
 * helpers inside `rowTypes` turn these into pieces of source, which one template joins and the
 * formatter lays out. With --check the result is only compared with the file in the repository, so
 * the same schema has to give the same text each time. That is why the queries sort names with the
 * collation "C", which doesn't depend on the machine.
 */
import { readFile, writeFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import type { Database } from '../local/database/database';
import { freshDatabase } from '../local/database/fresh';
import { readFlags } from './flags';
import { formatted } from './formatted';

const FILE = fileURLToPath(new URL('../src/backend/models/rows.ts', import.meta.url));

const USAGE = `npm run rows -- [--check]

Writes the types of all rows into src/backend/models/rows.ts, after a change to the migrations.

  --check  only say whether they match`;

/**
 * `element` and `base` are 0 for types that are no array or no domain. `own` means that the type
 * belongs to the schema `public`, and `table` that it is the row type of a table.
 */
type PgType = { oid: number; name: string; kind: string; own: boolean; element: number; base: number; table: boolean };
/**
 * The kinds are the letters of pg_class: r table, p partitioned table, v view, m materialized
 * view, c composite type. A `fixed` column can't be written at all, while one that `fills_itself`
 * may be left out of an insert.
 */
type Column = {
  relation: string;
  kind: 'r' | 'p' | 'v' | 'm' | 'c';
  name: string;
  type: number;
  required: boolean;
  fills_itself: boolean;
  fixed: boolean;
  checks: string[];
};
type Relationship = {
  relation: string;
  name: string;
  columns: string[];
  to: string;
  to_columns: string[];
  one: boolean;
};
/**
 * The modes are those of Postgres: i in, o out, b both, v variadic, t column of a returned table.
 */
type Argument = { name: string; type: number; mode: string; optional: boolean; takes_null: boolean };
type Procedure = { name: string; args: Argument[]; returns: number; many: boolean };

const NUMBERS = ['int2', 'int4', 'int8', 'float4', 'float8', 'numeric', 'oid'];

/** What the API shows of the schema `public`, as the types that the client takes. */
export async function rowTypes(db: Database): Promise<string> {
  const ask = async <Row>(sql: string) => (await db.query<Row>(sql)).rows;
  const types = new Map((await ask<PgType>(TYPES)).map((type) => [type.oid, type]));
  const columns = byRelation(await ask<Column>(COLUMNS));
  const relationships = byRelation(await ask<Relationship>(RELATIONSHIPS));
  const procedures = await ask<Procedure>(PROCEDURES);
  const enums = await ask<{ name: string; labels: string[] }>(ENUMS);

  function typeOf(oid: number): string {
    const type = types.get(oid);
    if (!type) return 'unknown';
    // The order of these cases matters. A domain gives way to the type beneath it, and an array to
    // its element, before anything looks at names.
    if (type.base) return typeOf(type.base);
    // The brackets keep a union together: without them, `'a' | 'b'[]` would make an array of the
    // last part only.
    if (type.element) return `(${typeOf(type.element)})[]`;
    if (type.own && type.kind === 'e') return `Database['public']['Enums'][${quote(type.name)}]`;
    // Has to come before the composite types, since the row type of a table is of kind c too.
    if (type.own && type.table) return `Row<${quote(type.name)}>`;
    if (type.own && type.kind === 'c') return `Database['public']['CompositeTypes'][${quote(type.name)}]`;
    if (type.name === 'void') return 'undefined';
    if (type.name === 'bool') return 'boolean';
    if (type.name === 'json' || type.name === 'jsonb') return 'Json';
    return NUMBERS.includes(type.name) ? 'number' : 'string';
  }

  // The first check that lists texts decides, as in `'big' | 'it\'s'`; with none, the type of the
  // column does.
  const valueOf = ({ checks, type }: Column) => checks.map(choices).find(Boolean) ?? typeOf(type);
  const field = (column: Column, optional: boolean) =>
    `${quote(column.name)}${optional ? '?' : ''}: ${valueOf(column)}${column.required ? '' : ' | null'}`;
  const row = (of: Column[]) => object(of.map((column) => field(column, false)));
  const relations = (kinds: string, describe: (name: string, of: Column[]) => string[]) =>
    object(
      [...columns]
        .filter(([, [first]]) => first && kinds.includes(first.kind))
        .map(([name, of]) => `${quote(name)}: ${object(describe(name, of))}`),
    );

  const table = (name: string, of: Column[]) => {
    // An insert must name a column that is required and has no default: `hall: string`, but
    // `tags?: string[]`. In an update every column may be left out. `never` keeps a fixed column
    // from being given a value.
    const written = (insert: boolean) =>
      object(
        of.map((column) =>
          column.fixed
            ? `${quote(column.name)}?: never`
            : field(column, !insert || !column.required || column.fills_itself),
        ),
      );
    const links = (relationships.get(name) ?? []).map((link) =>
      object([
        `foreignKeyName: ${quote(link.name)}`,
        `columns: [${link.columns.map(quote)}]`,
        `isOneToOne: ${link.one}`,
        `referencedRelation: ${quote(link.to)}`,
        `referencedColumns: [${link.to_columns.map(quote)}]`,
      ]),
    );
    return [`Row: ${row(of)}`, `Insert: ${written(true)}`, `Update: ${written(false)}`, `Relationships: [${links}]`];
  };

  const procedure = ({ name, args, returns, many }: Procedure) => {
    // An argument of mode b is both taken and given, so its letter is in both lists.
    const taken = args.filter(({ mode }) => 'ib'.includes(mode));
    const given = args.filter(({ mode }) => 'tbo'.includes(mode));
    const takes = taken.map(
      (arg) => `${quote(arg.name)}${arg.optional ? '?' : ''}: ${typeOf(arg.type)}${arg.takes_null ? ' | null' : ''}`,
    );
    const fields = given.map((arg) => `${quote(arg.name)}: ${typeOf(arg.type)}`);
    // With a single out argument Postgres returns its type directly, so `returns` says enough.
    // Several of them, or a set with a named column, come as objects.
    const gives = given.length > 1 || (many && given.length) ? object(fields) : typeOf(returns);
    return `${quote(name)}: { Args: ${takes.length ? object(takes) : 'never'}; Returns: ${many ? `(${gives})[]` : gives} }`;
  };

  const source = `
    // Made by \`npx tsx tools/rowTypes.ts\` from the migrations. Change those, then run it again.

    export type Json = string | number | boolean | null | { [key: string]: Json | undefined } | Json[];

    /** A row as the API answers it. */
    export type Row<Table extends keyof Database['public']['Tables']> = Database['public']['Tables'][Table]['Row'];

    export type Database = {
      public: {
        Tables: ${relations('rp', table)};
        Views: ${relations('vm', (_, of) => [`Row: ${row(of)}`, 'Relationships: []'])};
        /** What a procedure answers can also be null wherever its SQL lets it be: Postgres does not tell. */
        Functions: ${object(procedures.map(procedure))};
        Enums: ${object(enums.map(({ name, labels }) => `${quote(name)}: ${labels.map(quote).join(' | ')}`))};
        CompositeTypes: ${object(
          [...columns].filter(([, [of]]) => of?.kind === 'c').map(([name, of]) => `${quote(name)}: ${row(of)}`),
        )};
      };
    };`;
  return formatted(FILE, source);
}

function byRelation<Part extends { relation: string }>(parts: Part[]): Map<string, Part[]> {
  const groups = new Map<string, Part[]>();
  // A Map keeps the order of insertion, so relations and their columns stay as the query sorted
  // them.
  for (const part of parts) groups.set(part.relation, [...(groups.get(part.relation) ?? []), part]);
  return groups;
}

/**
 * Puts a backslash before quotes and backslashes: `it's` becomes `'it\'s'`.
 */
const quote = (text: string) => `'${text.replace(/['\\]/g, '\\$&')}'`;
/**
 * The mapped type over `never` has no keys. A plain `{}` would take almost any value.
 */
const object = (fields: string[]) => (fields.length ? `{\n${fields.join(';\n')} }` : '{ [_ in never]: never }');

/** The texts that a check such as `col in ('a', 'b')` lets a column have. */
function choices(check: string): string | null {
  // Postgres gives `kind in ('big', 'it''s')` back as `CHECK ((kind = ANY (ARRAY['big'::text,
  // 'it''s'::text])))`. Checks of any other form don't match and give null, which leaves the
  // column its plain type.
  const list = /^CHECK \(\(\S+ = ANY \(ARRAY\[((?:'(?:[^']|'')*'::text(?:, )?)+)\]\)\)\)$/.exec(check)?.[1];
  const texts = list?.match(/'(?:[^']|'')*'(?=::text)/g);
  // Takes off the outer quotes and halves the doubled ones before quoting anew for TypeScript.
  return texts?.map((text) => quote(text.slice(1, -1).replaceAll("''", "'"))).join(' | ') ?? null;
}

/**
 * Some types that are no arrays, such as `name`, have a typelem as well, so it counts only in the
 * category A. Types without a relation find no match in the join, and coalesce makes that false.
 */
const TYPES = `
  select t.oid, t.typname as name, t.typtype as kind, t.typnamespace = 'public'::regnamespace as own, t.typbasetype as base,
    case when t.typcategory = 'A' then t.typelem else 0 end as element, coalesce(c.relkind in ('r', 'p'), false) as table
  from pg_type t left join pg_class c on c.oid = t.typrelid`;

/**
 * A column is also required when its domain is not null. The identity `a` (always) is fixed, while
 * one by default only fills itself. Checks over several columns are left out, as are system
 * columns, dropped ones and single partitions, whose parent is listed. Columns of views aren't
 * marked as not null in the catalog, so they come out nullable unless their domain forbids it.
 */
const COLUMNS = `
  select c.relname as relation, c.relkind as kind, a.attname as name, a.atttypid as type,
    a.attnotnull or t.typnotnull as required, a.atthasdef or a.attidentity <> '' as fills_itself,
    a.attgenerated <> '' or a.attidentity = 'a' as fixed,
    array(select pg_get_constraintdef(oid) from pg_constraint where conrelid = c.oid and contype = 'c'
      and conkey = array[a.attnum] order by conname) as checks
  from pg_class c join pg_attribute a on a.attrelid = c.oid join pg_type t on t.oid = a.atttypid
  where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'p', 'v', 'm', 'c')
    and a.attnum > 0 and not a.attisdropped and not c.relispartition
  order by c.relname collate "C", a.attnum`;

/**
 * The ordinality keeps both lists in the order of the key, so the columns pair up by position. A
 * link is `one` when a primary or unique key lies wholly within its columns: `hall` is unique, so
 * no two seats can share a hall. Constraints derived for partitions have a parent and are left
 * out.
 */
const RELATIONSHIPS = `
  select f.relname as relation, k.conname as name, c.relname as to,
    array(select attname::text from unnest(k.conkey) with ordinality u (n, i) join pg_attribute a on a.attnum = n
      and a.attrelid = k.conrelid order by i) as columns,
    array(select attname::text from unnest(k.confkey) with ordinality u (n, i) join pg_attribute a on a.attnum = n
      and a.attrelid = k.confrelid order by i) as to_columns,
    exists (select from pg_constraint u where u.conrelid = k.conrelid and u.contype in ('p', 'u')
      and u.conkey <@ k.conkey) as one
  from pg_constraint k join pg_class f on f.oid = k.conrelid join pg_class c on c.oid = k.confrelid
  where k.contype = 'f' and k.connamespace = 'public'::regnamespace and c.relnamespace = 'public'::regnamespace
    and k.conparentid = 0
  order by k.conname collate "C"`;

/**
 * Defaults belong to the last inputs, so an argument is optional once the count of inputs passes
 * those without one. For `seat`, with 3 arguments and 2 defaults, the limit is 1: p_hall is number
 * 1 and required, p_row and p_note are 2 and 3 and optional. The modes are null when all arguments
 * are inputs, hence the `i`. Trigger functions and those that belong to an extension are left out.
 */
const PROCEDURES = `
  select p.proname as name, p.prorettype as returns, p.proretset as many,
    coalesce((select json_agg(json_build_object('name', a.name, 'type', a.type::bigint, 'mode', a.mode,
        'optional', a.given > p.pronargs - p.pronargdefaults,
        'takes_null', coalesce(pg_get_function_arg_default(p.oid, a.place::int) like 'NULL%', false)) order by a.place)
      from (select name, type, coalesce(mode, 'i') as mode, place,
          count(*) filter (where coalesce(mode, 'i') in ('i', 'b', 'v')) over (order by place) as given
        from unnest(p.proargnames, coalesce(p.proallargtypes, p.proargtypes::oid[]), p.proargmodes)
          with ordinality u (name, type, mode, place)) a), '[]') as args
  from pg_proc p
  where p.pronamespace = 'public'::regnamespace and p.prokind = 'f' and p.prorettype <> 'trigger'::regtype
    and not exists (select from pg_depend where objid = p.oid and classid = 'pg_proc'::regclass and deptype = 'e')
  order by p.proname collate "C"`;

/**
 * Labels keep the order of the enum, which needn't be that of the alphabet.
 */
const ENUMS = `
  select t.typname as name, array_agg(e.enumlabel::text order by e.enumsortorder) as labels
  from pg_enum e join pg_type t on t.oid = e.enumtypid where t.typnamespace = 'public'::regnamespace
  group by t.typname order by t.typname collate "C"`;

async function main() {
  const flags = readFlags(USAGE, ['check']);
  const db = await freshDatabase();
  // Closes the database also when the reading fails.
  const wanted = await rowTypes(db).finally(db.close);
  if (!flags.has('check')) return writeFile(FILE, wanted);
  // A file that can't be read counts as empty and so as out of date.
  if ((await readFile(FILE, 'utf8').catch(() => '')) === wanted) return;
  console.error('src/backend/models/rows.ts is out of date with the migrations. Run: npm run rows');
  process.exitCode = 1;
}

if (process.argv[1] === fileURLToPath(import.meta.url)) void main();
