import { quoteName, quoteText } from '../database/quoting';
import type { Column, Table } from './catalogue';
import { refusal } from './errors';
import type { Preferences } from './preferences';
import type { Query } from './query';
import { conditionSql, tableSql, type Source } from './reading';
import { MAX_DEPTH } from './scanner';
import type { Selection } from './selection';

type Row = Record<string, unknown>;

/** The body of a request: read to know its keys, and as text for Postgres, which loses no digit. */
export type Body = { text: string; value: unknown };

export function readBody(bytes: Buffer): Body {
  const text = bytes.toString();
  let value: unknown;
  try {
    value = JSON.parse(text);
  } catch {
    throw refusal(400, 'PGRST102', 'Empty or invalid json');
  }
  if (isDeeper(value, MAX_DEPTH)) throw refusal(400, 'PGRST102', `The json has more than ${MAX_DEPTH} levels`);
  return { text, value };
}

const isDeeper = (value: unknown, levels: number): boolean =>
  typeof value === 'object' &&
  value !== null &&
  (levels === 0 || Object.values(value).some((one) => isDeeper(one, levels - 1)));

const isRow = (value: unknown): value is Row => typeof value === 'object' && value !== null && !Array.isArray(value);

export function insertSql(
  table: Table,
  { text, value }: Body,
  query: Query,
  wishes: Preferences,
  returning: string,
): string {
  const rows: unknown[] = Array.isArray(value) ? value : [value];
  if (!rows.every(isRow)) throw refusal(400, 'PGRST102', 'All items must be objects');
  const names = query.columns ?? Object.keys(rows[0] ?? {});
  if (!query.columns && rows.some((row) => Object.keys(row).length !== names.length || !hasAll(row, names))) {
    throw refusal(400, 'PGRST102', 'All object keys must match');
  }
  const columns = columnsOf(table, names);
  const list = quoteText(Array.isArray(value) ? text : `[${text}]`);
  const into = `insert into ${tableSql(table)}${columns.length > 0 ? ` (${columns.map(nameSql).join(', ')})` : ''}`;
  const values = columns.map((column) => `r.${nameSql(column)}`);

  let from = `select ${values.join(', ')} from json_to_recordset(${list}) as r(${recordSql(columns)})`;
  if (wishes.defaults && rows.some((row) => !hasAll(row, names))) {
    const filled = columns.map(({ name, preset }, at) =>
      preset === null
        ? values[at]
        : `case when i.item -> ${quoteText(name)} is null then ${preset} else ${values[at]} end`,
    );
    from = `select ${filled.join(', ')} from json_array_elements(${list}) as i(item), json_to_record(i.item) as r(${recordSql(columns)})`;
  }
  return [into, from, conflictSql(table, columns, query, wishes), `returning ${returning}`].filter(Boolean).join(' ');
}

const hasAll = (row: Row, names: string[]) => names.every((name) => Object.hasOwn(row, name));

function conflictSql(table: Table, columns: Column[], { onConflict }: Query, { duplicates }: Preferences): string {
  const key = onConflict ?? table.keys.find(({ primary }) => primary)?.columns ?? [];
  if (duplicates === null || key.length === 0) return '';
  const target = `on conflict (${key.map(quoteName).join(', ')}) do`;
  if (duplicates === 'ignore' || columns.length === 0) return `${target} nothing`;
  // The key is written too, as on a hosted project: who may not update it may not upsert.
  return `${target} update set ${columns.map((column) => `${nameSql(column)} = excluded.${nameSql(column)}`).join(', ')}`;
}

export function updateSql(
  table: Table,
  { text, value }: Body,
  { where }: Selection,
  source: Source,
  returning: string,
): string {
  if (!isRow(value)) throw refusal(400, 'PGRST102', 'The body must be an object');
  const columns = columnsOf(table, Object.keys(value));
  if (columns.length === 0) return `select ${returning} from ${tableSql(table)} where false`;
  const names = columns.map(nameSql).join(', ');
  const row = `select ${names} from json_to_record(${quoteText(text)}) as r(${recordSql(columns)})`;
  return `update ${tableSql(table)} set (${names}) = (${row}) ${whereSql('UPDATE', where, source)} returning ${returning}`;
}

export function deleteSql(table: Table, { where }: Selection, source: Source, returning: string): string {
  return `delete from ${tableSql(table)} ${whereSql('DELETE', where, source)} returning ${returning}`;
}

/** A forgotten condition must not change every row; hosted projects refuse it in the same words. */
function whereSql(verb: string, where: Selection['where'], source: Source): string {
  if (where.length === 0) throw refusal(400, '21000', `${verb} requires a WHERE clause`);
  return `where ${where.map((condition) => conditionSql(condition, source)).join(' and ')}`;
}

function columnsOf(table: Table, names: string[]): Column[] {
  return [...new Set(names)].map((name) => {
    const found = table.columns.find((column) => column.name === name);
    if (found) return found;
    throw refusal(400, 'PGRST204', `Could not find the '${name}' column of '${table.name}' in the schema cache`);
  });
}

const nameSql = ({ name }: { name: string }) => quoteName(name);

/** Columns with their types, as a function that reads JSON wants them. It wants one at least. */
export const recordSql = (columns: { name: string; type: string }[]) =>
  columns.map((column) => `${nameSql(column)} ${column.type}`).join(', ') || '"-" text';
