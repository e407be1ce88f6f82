/*
 * Composes one SQL text for a request that reads a table, changes it or calls a procedure, with
 * two flags that say whether it writes and whether it may need undoing. The inner rows come from
 * `selectSql`, `changeSql` or `callSql`, and `answerSql` turns rows with columns into JSON text.
 * Nothing is run here.
 */
import { quoteName } from '../database/quoting';
import type { Catalogue, Procedure, Table } from './catalogue';
import type { Preferences } from './preferences';
import { callSql } from './procedures';
import type { Query } from './query';
import { columnsRead, selectSql, tableSql, type Source } from './reading';
import { changeSql, type Body } from './writing';

/**
 * What comes back: the answer as JSON text, in one row for a list and in one each when a single one was asked for. With
 * a count also how many rows the answer holds, and how many there are without a limit.
 */
export type Outcome = { body: string | null; size?: number; total?: number };

export type Statement = {
  sql: string;
  /** Others run in a transaction that can't change anything. */
  writes: boolean;
  /** Whether there may be several rows where a single one was asked for, and then something to undo. */
  undoable: boolean;
};

export function readingStatement(
  catalogue: Catalogue,
  table: Table,
  { selection }: Query,
  { single, count }: Preferences,
  maxRows: number,
): Statement {
  const source: Source = { from: tableSql(table), alias: table.name, table };
  const rows = selectSql(catalogue, selection, source, maxRows);
  return { sql: answerSql(rows, single, count ? totalSql() : null), writes: false, undoable: false };

  function totalSql() {
    // The total keeps the filters and the inner embeds, because both drop rows, and leaves out
    // order, limit and offset. `Infinity` replaces `maxRows`, so a page of 2 rows can still report
    // a total of 3.
    const inner = selection.items.filter((item) => item.kind === 'embedded' && item.inner);
    const all = { ...selection, items: inner, order: [], limit: null, offset: 0 };
    return `(select count(*)::int from (${selectSql(catalogue, all, source, Infinity)}) as r)`;
  }
}

export function changingStatement(
  catalogue: Catalogue,
  table: Table,
  method: 'POST' | 'PATCH' | 'DELETE',
  body: Body,
  query: Query,
  wishes: Preferences,
): Statement {
  const change = changeSql(method, table, body, query, wishes);
  // A POST of one object makes one row at most. An array, an update or a delete may touch several.
  const statement = (sql: string) => ({ sql, writes: true, undoable: method !== 'POST' || Array.isArray(body.value) });
  const total = '(select count(*)::int from changed)';
  if (!wishes.rows) {
    return statement(
      wishes.count ? `with changed as (${change} returning 1) select null as body, ${total} as total` : change,
    );
  }
  // Reads what the change returned, because the outer select of the same statement still sees the
  // table as it was before.
  const source: Source = { from: `changed as ${quoteName(table.name)}`, alias: table.name, table };
  // The change has applied the filters already, and its new values may not meet them: a room found
  // as Shed and renamed to Barn would vanish from the answer.
  const selection = { ...query.selection, where: [], limit: null, offset: 0 };
  const rows = selectSql(catalogue, selection, source, Infinity);
  return statement(
    `with changed as (${change} returning ${columnsRead(catalogue, selection, table)}) ${answerSql(rows, wishes.single, wishes.count ? total : null)}`,
  );
}

export function callingStatement(
  catalogue: Catalogue,
  procedure: Procedure,
  given: string[],
  body: Body,
  { selection }: Query,
  { single }: Preferences,
  maxRows: number,
): Statement {
  const { name, answer, many, writes } = procedure;
  const { call, from } = callSql(procedure, given, body);
  const statement = (sql: string) => ({ sql, writes, undoable: writes && many });
  if (answer === 'row') {
    const source: Source = { from: [...from, `${call} as ${quoteName(name)}`].join(', '), alias: name, table: null };
    return statement(answerSql(selectSql(catalogue, selection, source, maxRows), single || !many, null));
  }
  if (many) {
    // The limit has to sit inside, before the values are aggregated. Outside it would apply to the
    // one aggregated row.
    const values = `select value from ${[...from, call].join(', ')} as value limit ${maxRows}`;
    return statement(`select coalesce(json_agg(r.value), '[]')::text as body from (${values}) as r`);
  }
  const value = answer === 'nothing' ? call : `to_json(${call})::text`;
  return statement([`select ${value} as body`, ...from].join(' from '));
}

function answerSql(rows: string, single: boolean, total: string | null): string {
  // `json_agg` gives null for no rows, hence the `coalesce`. A single answer is not aggregated: no
  // match gives no row and three matches give three, so the number of rows tells whether there was
  // exactly one.
  const body = single ? 'row_to_json(r.*)' : `coalesce(json_agg(r.*), '[]')`;
  const counts = total === null ? '' : `, ${single ? '1' : 'count(*)::int'} as size, ${total} as total`;
  return `select ${body}::text as body${counts} from (${rows}) as r`;
}
