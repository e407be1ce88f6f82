/*
 * Writes the SQL that reads a selection together with the tables embedded in it. `read` writes one
 * select and hands each embedded table to `embed`, which finds the relation, calls `read` again
 * for the inner rows and wraps them in a lateral join that yields JSON. The alias of the outer
 * source is passed down so that inner rows can be tied to it. Names are quoted here, but the
 * `test` of a condition and the direction of an order go in as they are, so they have to be SQL
 * already.
 */
import { quoteName } from '../database/quoting';
import type { Catalogue, Table } from './catalogue';
import type { Condition } from './conditions';
import { refusal } from './errors';
import { findRelation } from './relations';
import type { Embedded, Selection } from './selection';

/** Where rows come from, the name that the statement knows them by, and the table that they belong to, if any. */
export type Source = { from: string; alias: string; table: Table | null };

/** The query for what is selected, with at most `maxRows` rows of each table. */
export function selectSql(catalogue: Catalogue, selection: Selection, source: Source, maxRows: number): string {
  // One counter for the whole statement keeps aliases apart when a table is embedded twice or
  // within itself, as in `1.people` and `2.people`.
  let count = 0;
  const aliasOf = ({ name }: Table) => `${++count}.${name}`;
  return read(selection, source, maxRows, []);

  /** `ties` are the conditions that tie the rows to the one they are embedded in. */
  function read({ items, where, order, limit, offset }: Selection, from: Source, most: number, ties: string[]): string {
    const joins: string[] = [];
    const values = items.map((item) => {
      if (item.kind === 'all') return `${quoteName(from.alias)}.*`;
      if (item.kind === 'column') return `${columnSql(from, item.name)} as ${quoteName(item.as)}`;
      const { join, value } = embed(item, from);
      joins.push(join);
      return `${value} as ${quoteName(item.as)}`;
    });
    const conditions = [...ties, ...where.map((condition) => conditionSql(condition, from))];
    const orders = order.map(([column, direction]) => `${columnSql(from, column)} ${direction}`);
    // A request can lower the limit but not raise it: with `most` at 5000, a limit of 9000 gives
    // 5000. If `most` is Infinity and no limit is asked for, the clause is left out.
    const size = Math.min(limit ?? most, most);
    return [
      `select ${values.join(', ')} from ${from.from}`,
      ...joins,
      conditions.length > 0 && `where ${conditions.join(' and ')}`,
      orders.length > 0 && `order by ${orders.join(', ')}`,
      Number.isFinite(size) && `limit ${size}`,
      offset > 0 && `offset ${offset}`,
    ]
      .filter(Boolean)
      .join(' ');
  }

  function embed({ target, hint, inner, selection: embedded }: Embedded, around: Source) {
    if (!around.table) throw refusal(400, 'PGRST200', 'Only the rows of a table can hold rows of others');
    const { to, one, columns, through } = findRelation(catalogue, around.table, target, hint);
    const from: Source = { from: '', alias: aliasOf(to), table: to };
    from.from = `${tableSql(to)} as ${quoteName(from.alias)}`;
    const ties = through ? [] : tiesSql(columns, around.alias, from.alias);
    // `exists` gives each row once, however many rows of the table between lead to it; a join
    // would repeat it.
    if (through) {
      const between = aliasOf(through.table);
      const met = [...tiesSql(columns, around.alias, between), ...tiesSql(through.columns, between, from.alias)];
      ties.push(`exists (select from ${tableSql(through.table)} as ${quoteName(between)} where ${met.join(' and ')})`);
    }
    const rows = read(embedded, from, one ? Infinity : maxRows, ties);
    // Names the finished subquery, and so differs from `from.alias`, which is only known inside
    // it.
    const alias = quoteName(aliasOf(to));
    // Without a match the left join keeps the outer row with null as the value, and the inner join
    // drops that row.
    if (one) {
      return {
        join: `${inner ? 'inner' : 'left'} join lateral (${rows}) as ${alias} on true`,
        value: `row_to_json(${alias}.*)`,
      };
    }
    // `json_agg` returns one row even over no rows, with null in it. So the cross join loses no
    // outer row, the null tells an inner join that nothing was found, and `coalesce` turns it into
    // an empty list.
    const list = `(select json_agg(r.*) as rows from (${rows}) as r) as ${alias}`;
    return {
      join: inner ? `inner join lateral ${list} on ${alias}.rows is not null` : `cross join lateral ${list}`,
      value: `coalesce(${alias}.rows, '[]')`,
    };
  }
}

const tiesSql = (columns: [string, string][], here: string, there: string) =>
  columns.map(([a, b]) => `${quoteName(here)}.${quoteName(a)} = ${quoteName(there)}.${quoteName(b)}`);

/** The columns of `table` that a selection needs: each asks for its own right to be read. */
export function columnsRead(catalogue: Catalogue, { items, order }: Selection, table: Table): string {
  if (items.some(({ kind }) => kind === 'all')) return `${quoteName(table.name)}.*`;
  const columns = items.flatMap((item) => {
    if (item.kind === 'column') return [item.name];
    if (item.kind === 'all') return [];
    // An embedded table needs the columns on this side that tie it to the row, even if they are
    // not selected themselves.
    return findRelation(catalogue, table, item.target, item.hint).columns.map(([here]) => here);
  });
  const all = new Set([...columns, ...order.map(([column]) => column)]);
  return [...all].map((column) => columnSql({ alias: table.name }, column)).join(', ');
}

export const tableSql = ({ schema, name }: { schema: string; name: string }) =>
  `${quoteName(schema)}.${quoteName(name)}`;

const columnSql = ({ alias }: { alias: string }, column: string) => `${quoteName(alias)}.${quoteName(column)}`;

/**
 * Every condition gets its own brackets, so that `not` covers a whole group and nested `and` and
 * `or` keep their grouping: `not ((a) and (b))`.
 */
export function conditionSql(condition: Condition, source: { alias: string }): string {
  const sql =
    condition.kind === 'test'
      ? `${columnSql(source, condition.column)} ${condition.test}`
      : condition.of.map((one) => conditionSql(one, source)).join(` ${condition.kind} `);
  return `${condition.not ? 'not ' : ''}(${sql})`;
}
