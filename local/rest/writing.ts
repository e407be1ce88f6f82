import { quoteName, quoteText } from '../database/quoting';
import { isRecord } from '../isRecord';
import type { Column, Table } from './catalogue';
import { refusal } from './errors';
import type { Preferences } from './preferences';
import type { Query } from './query';
import { conditionSql, tableSql } from './reading';
import { MAX_DEPTH } from './scanner';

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

/** The statement that makes a change, without what it returns. */
export function changeSql(
  method: 'POST' | 'PATCH' | 'DELETE',
  table: Table,
  body: Body,
  query: Query,
  wishes: Preferences,
) {
  if (method === 'POST') return insertSql(table, body, query, wishes);
  const { where } = query.selection;
  // A forgotten condition must not change every row; hosted projects refuse it in the same words.
  if (where.length === 0)
    throw refusal(400, '21000', `${method === 'PATCH' ? 'UPDATE' : 'DELETE'} requires a WHERE clause`);
  const met = where.map((condition) => conditionSql(condition, { alias: table.name })).join(' and ');
  if (method === 'DELETE') return `delete from ${tableSql(table)} where ${met}`;

  if (!isRecord(body.value)) throw refusal(400, 'PGRST102', 'The body must be an object');
  const columns = columnsOf(table, Object.keys(body.value));
  if (columns.length === 0) throw refusal(400, 'PGRST102', 'The body names no column');
  const names = columns.map(nameSql).join(', ');
  const row = `select ${names} from json_to_record(${quoteText(body.text)}) as r(${recordSql(columns)})`;
  return `update ${tableSql(table)} set (${names}) = (${row}) where ${met}`;
}

function insertSql(table: Table, { text, value }: Body, { columns: given, onConflict }: Query, wishes: Preferences) {
  const rows: unknown[] = Array.isArray(value) ? value : [value];
  if (!rows.every(isRecord)) throw refusal(400, 'PGRST102', 'All items must be objects');
  const names = given ?? Object.keys(rows[0] ?? {});
  const alike = rows.every(
    (row) => Object.keys(row).length === names.length && names.every((name) => Object.hasOwn(row, name)),
  );
  if (!alike && (given === null || wishes.defaults)) throw refusal(400, 'PGRST102', 'All object keys must match');

  const columns = columnsOf(table, names);
  const list = columns.map(nameSql).join(', ');
  const json = quoteText(Array.isArray(value) ? text : `[${text}]`);
  const insert = `insert into ${tableSql(table)}${list && ` (${list})`} select ${list} from json_to_recordset(${json}) as r(${recordSql(columns)})`;
  const key = onConflict ?? table.keys.find(({ primary }) => primary)?.columns ?? [];
  if (wishes.duplicates === null || key.length === 0) return insert;
  const conflict = `${insert} on conflict (${key.map(quoteName).join(', ')}) do`;
  if (wishes.duplicates === 'ignore' || columns.length === 0) return `${conflict} nothing`;
  // The key is written too, as on a hosted project: who may not update it may not upsert.
  return `${conflict} update set ${columns.map((column) => `${nameSql(column)} = excluded.${nameSql(column)}`).join(', ')}`;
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
export const recordSql = (columns: Column[]) =>
  columns.map((column) => `${nameSql(column)} ${column.type}`).join(', ') || '"-" text';
