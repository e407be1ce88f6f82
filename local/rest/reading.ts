import { quoteName, quoteText } from '../database/quoting';
import type { Catalogue, Table } from './catalogue';
import type { Condition } from './conditions';
import { refusal } from './errors';
import { findRelation, type Relation } from './relations';
import type { Embedded, Field, Selection } from './selection';

/** Where rows come from: a name that the statement knows them by, and the table that they belong to, if any. */
export type Source = { from: string; alias: string; table: Table | null };

/** Writes the statements of one request. */
export function createReader(catalogue: Catalogue, maxRows: number) {
  let count = 0;
  /** A name that no table of the statement has: each ends with a number of its own, and the first comes from outside. */
  const fresh = (name: string, root: string) => {
    let alias;
    do alias = `${name.slice(0, 15)}_${++count}`;
    while (alias === root);
    return alias;
  };

  type Place = Source & { embedded: Map<Embedded, { alias: string; relation: Relation }>; root: string };

  function read(selection: Selection, source: Source, root = source.alias, join = ''): string {
    const place: Place = { ...source, embedded: new Map(), root };
    const joins = selection.items.flatMap((item) => (item.kind === 'embedded' ? [joinOf(item, place)] : []));
    const items = selection.items.flatMap((item) => {
      if (item.kind === 'all') return [`${quoteName(source.alias)}.*`];
      if (item.kind === 'field') {
        const value = fieldSql(item.field, source);
        return [`${item.cast === null ? value : `cast(${value} as ${typeSql(item.cast)})`} as ${quoteName(item.as)}`];
      }
      const found = place.embedded.get(item);
      if (!found || item.selection.items.length === 0) return [];
      const rows = quoteName(found.alias);
      return [
        `${found.relation.one ? `row_to_json(${rows}.*)` : `coalesce(${rows}."rows", '[]')`} as ${quoteName(item.as)}`,
      ];
    });
    const where = [join, ...selection.where.map((condition) => conditionSql(condition, source))].filter(Boolean);
    const order = selection.order.map(({ field, of, direction }) => {
      return `${of === null ? fieldSql(field, source) : fieldSql(field, orderedBy(of, selection, place))} ${direction}`;
    });
    const limit = Math.min(selection.limit ?? maxRows, maxRows);
    return [
      `select ${items.join(', ')} from ${source.from}`,
      ...joins,
      where.length > 0 && `where ${where.join(' and ')}`,
      order.length > 0 && `order by ${order.join(', ')}`,
      Number.isFinite(limit) && `limit ${limit}`,
      selection.offset > 0 && `offset ${selection.offset}`,
    ]
      .filter(Boolean)
      .join(' ');
  }

  function joinOf(item: Embedded, place: Place): string {
    if (!place.table) throw noRelations(place.alias, item.target);
    const relation = findRelation(catalogue, place.table, item.target, item.hint);
    const { to, through, columns } = relation;
    const inner = fresh(to.name, place.root);
    const alias = fresh(to.name, place.root);
    place.embedded.set(item, { alias, relation });

    const equal = (pairs: [string, string][], here: string, there: string) =>
      pairs.map(([a, b]) => `${quoteName(here)}.${quoteName(a)} = ${quoteName(there)}.${quoteName(b)}`).join(' and ');
    let join = equal(columns, place.alias, inner);
    if (through) {
      const between = fresh(through.table.name, place.root);
      const met = `${equal(columns, place.alias, between)} and ${equal(through.columns, between, inner)}`;
      join = `exists (select from ${tableSql(through.table)} as ${quoteName(between)} where ${met})`;
    }
    const source = { from: `${tableSql(to)} as ${quoteName(inner)}`, alias: inner, table: to };
    const rows = read(item.selection, source, place.root, join);
    const way = item.inner ? 'inner' : 'left';
    if (relation.one) return `${way} join lateral (${rows}) as ${quoteName(alias)} on true`;
    const list = `select json_agg(r.*) as "rows" from (${rows}) as r`;
    return `${way} join lateral (${list}) as ${quoteName(alias)} on ${item.inner ? `${quoteName(alias)}."rows" is not null` : 'true'}`;
  }

  function orderedBy(name: string, selection: Selection, { embedded, alias }: Place): Source {
    const item = selection.items.find(
      (one): one is Embedded => one.kind === 'embedded' && (one.as === name || one.target === name),
    );
    const found = item && embedded.get(item);
    if (!found) {
      const hint = `Verify that '${name}' is included in the 'select' query parameter.`;
      throw refusal(400, 'PGRST108', `'${name}' is not an embedded resource in this request`, null, hint);
    }
    if (found.relation.one) return { from: '', alias: found.alias, table: found.relation.to };
    const details = `'${alias}' and '${name}' do not form a many-to-one or one-to-one relationship`;
    throw refusal(400, 'PGRST118', `A related order on '${name}' is not possible`, details);
  }

  /** How many rows there are without a limit. */
  function readTotal(selection: Selection, source: Source): string {
    const inner = selection.items.filter((item) => item.kind === 'embedded' && item.inner);
    const all = { ...selection, items: inner, order: [], limit: null, offset: 0 };
    return createReader(catalogue, Infinity).read(all, source);
  }

  /** The columns of a changed row that reading it back needs: each asks for its own right to be read. */
  function columnsRead({ items, order }: Selection, table: Table): string {
    if (items.some(({ kind }) => kind === 'all')) return `${quoteName(table.name)}.*`;
    const columns = items.flatMap((item) => {
      if (item.kind === 'field') return [item.field.column];
      if (item.kind === 'all') return [];
      return findRelation(catalogue, table, item.target, item.hint).columns.map(([here]) => here);
    });
    for (const { of, field } of order) if (of === null) columns.push(field.column);
    return [...new Set(columns)].map((column) => `${quoteName(table.name)}.${quoteName(column)}`).join(', ') || '1';
  }

  return { read, readTotal, columnsRead };
}

export const tableSql = ({ schema, name }: { schema: string; name: string }) =>
  `${quoteName(schema)}.${quoteName(name)}`;

const noRelations = (source: string, target: string) =>
  refusal(400, 'PGRST200', `Could not find a relationship between '${source}' and '${target}' in the schema cache`);

export function conditionSql(condition: Condition, source: Source): string {
  const { not } = condition;
  const sql =
    condition.kind === 'test'
      ? testSql(condition, source)
      : condition.of.map((one) => conditionSql(one, source)).join(` ${condition.kind} `);
  return `${not ? 'not ' : ''}(${sql})`;
}

function testSql({ field, test }: Extract<Condition, { kind: 'test' }>, source: Source): string {
  const value = fieldSql(field, source);
  switch (test.kind) {
    case 'is':
      return `${value} is ${test.state}`;
    case 'in':
      return `${value} = any (${quoteText(`{${test.values.map((one) => `"${one.replace(/["\\]/g, '\\$&')}"`)}}`)})`;
    case 'compare':
      return test.among
        ? `${value} ${test.operator} ${test.among} (${quoteText(test.value)})`
        : `${value} ${test.operator} ${quoteText(test.value)}`;
    case 'search': {
      const language = test.language === null ? '' : `${quoteText(test.language)}, `;
      const isVector = typeOf(field, source) === 'tsvector';
      return `${isVector ? value : `to_tsvector(${language}${value})`} @@ ${test.parser}(${language}${quoteText(test.value)})`;
    }
  }
}

const typeOf = ({ column, path }: Field, { table }: Source) =>
  path.length > 0 ? 'json' : table?.columns.find(({ name }) => name === column)?.type;

function fieldSql({ column, path }: Field, source: Source): string {
  const value = `${quoteName(source.alias)}.${quoteName(column)}`;
  if (path.length === 0) return value;
  const type = typeOf({ column, path: [] }, source);
  const steps = path.map(({ key, asText }) => {
    const place = /^-?\d{1,9}$/.test(key) ? key : quoteText(key);
    return `${asText ? '->>' : '->'} ${place}`;
  });
  // Arrays and rows have parts too, once they are JSON.
  const json = type === undefined || type === 'json' || type === 'jsonb' ? value : `to_jsonb(${value})`;
  return `(${json} ${steps.join(' ')})`;
}

/** Names of types that are grammar and stand in no quotes. */
const SPOKEN = new Map([
  ['int', 'int4'],
  ['integer', 'int4'],
  ['smallint', 'int2'],
  ['bigint', 'int8'],
  ['real', 'float4'],
  ['float', 'float8'],
  ['double precision', 'float8'],
  ['decimal', 'numeric'],
  ['boolean', 'bool'],
  ['character varying', 'varchar'],
  ['timestamp with time zone', 'timestamptz'],
  ['timestamp without time zone', 'timestamp'],
]);

function typeSql(type: string): string {
  const [, name = '', list = ''] = /^(.*?)(\[\])?$/s.exec(type.trim()) ?? [];
  return quoteName(SPOKEN.get(name.toLowerCase()) ?? name.toLowerCase()) + list;
}
