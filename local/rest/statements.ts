import { quoteName } from '../database/quoting';
import type { Catalogue, Procedure, Table } from './catalogue';
import type { Preferences } from './preferences';
import { callSql, type Given } from './procedures';
import type { Query } from './query';
import { createReader, tableSql, type Source } from './reading';
import { deleteSql, insertSql, updateSql, type Body } from './writing';

/** One row comes back: the answer as JSON text, how many rows it holds, and how many there are without a limit. */
export type Outcome = { body: string | null; size: number; total: number | null };

export type Statement = {
  sql: string;
  /** Other statements run in a transaction that can't change anything. */
  writes: boolean;
  /** Whether a wrong number of rows leaves something to undo. A single row is either there or it isn't. */
  undoable: boolean;
  /** Whose estimated number of rows is the total. */
  planned: string | null;
};

export function readingStatement(
  catalogue: Catalogue,
  table: Table,
  { selection }: Query,
  wishes: Preferences,
  maxRows: number,
): Statement {
  const source: Source = { from: tableSql(table), alias: table.name, table };
  const reader = createReader(catalogue, maxRows);
  const all = wishes.count ? reader.readTotal(selection, source) : null;
  const sql = answerSql(reader.read(selection, source), wishes, totalSql(all, wishes, maxRows));
  return { sql, writes: false, undoable: false, planned: wishes.count === 'exact' ? null : all };
}

export function changingStatement(
  catalogue: Catalogue,
  table: Table,
  method: 'POST' | 'PATCH' | 'DELETE',
  body: Body,
  query: Query,
  wishes: Preferences,
): Statement {
  const { selection } = query;
  const source: Source = { from: `changed as ${quoteName(table.name)}`, alias: table.name, table };
  const reader = createReader(catalogue, Infinity);
  const returning = wishes.rows ? reader.columnsRead(selection, table) : '1';
  const change =
    method === 'POST'
      ? insertSql(table, body, query, wishes, returning)
      : method === 'PATCH'
        ? updateSql(table, body, selection, source, returning)
        : deleteSql(table, selection, source, returning);
  const rows = wishes.rows
    ? answerSql(reader.read({ ...selection, where: [], limit: null, offset: 0 }, source), wishes)
    : 'select null as body, count(*)::int as size, null as total from changed';
  const undoable = method !== 'POST' || Array.isArray(body.value);
  return { sql: `with changed as (${change}) ${rows}`, writes: true, undoable, planned: null };
}

export function callingStatement(
  catalogue: Catalogue,
  procedure: Procedure,
  given: Given,
  { selection }: Query,
  wishes: Preferences,
  maxRows: number,
): Statement {
  const { writes, many, answer, name } = procedure;
  const statement = (sql: string): Statement => ({ sql, writes, undoable: writes && many, planned: null });
  const { call, from } = callSql(procedure, given);
  const after = from && ` from ${from}`;
  if (answer === 'nothing') {
    return statement(`select (${call})::text as body, 1 as size, null as total${after}`);
  }
  if (answer === 'value' && !many) {
    return statement(`select coalesce(to_json(${call}), 'null')::text as body, 1 as size, null as total${after}`);
  }
  if (answer === 'value') {
    const rows = `select ${call} as value${after} limit ${Math.min(selection.limit ?? maxRows, maxRows)} offset ${selection.offset}`;
    return statement(
      `select coalesce(json_agg(r.value), '[]')::text as body, count(*)::int as size, null as total from (${rows}) as r`,
    );
  }
  const table = catalogue.tables.find(({ id }) => id === procedure.table) ?? null;
  const source: Source = { from: `called as ${quoteName(name)}`, alias: name, table };
  const reader = createReader(catalogue, maxRows);
  const total = wishes.count
    ? totalSql(reader.readTotal(selection, source), { ...wishes, count: 'exact' }, maxRows)
    : 'null';
  const called = `select r.* from ${from && `${from}, lateral `}${call} as r`;
  const rows = answerSql(reader.read(selection, source), { ...wishes, single: wishes.single || !many }, total);
  return statement(`with called as (${called}) ${rows}`);
}

function answerSql(rows: string, { single, stripNulls }: Preferences, total = 'null'): string {
  const list = single ? 'json_agg(r.*) -> 0' : `coalesce(json_agg(r.*), '[]')`;
  const body = stripNulls ? `json_strip_nulls(${list})` : `(${list})`;
  return `select ${body}::text as body, count(*)::int as size, ${total} as total from (${rows}) as r`;
}

/** An estimate is exact as long as the rows fit in one answer. */
function totalSql(all: string | null, { count }: Preferences, maxRows: number): string {
  if (all === null || count === 'planned') return 'null';
  return `(select count(*)::int from (${all}${count === 'estimated' ? ` limit ${maxRows + 1}` : ''}) as r)`;
}
