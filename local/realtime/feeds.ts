/*
 * Turns what a client asks to hear of into feeds, and decides for each change whether a feed hears
 * it. A request is first read into a wish, then opened against the published tables, where its
 * filter is checked and its values are converted once. After that, matching a change needs no
 * query.
 */
import { isSqlError, type Database } from '../database/database';
import type { Channel } from './channel';
import { passes, readFilter, type Filter, type Scalar } from './filter';
import type { ChangeNote } from './notes';
import type { Table, Tables } from './tables';

/** What a client asks to hear of. Absent or `*` means any. */
export type Wish = { event: string; schema: string; table: string; filter: string };

/** One of the changes that a channel listens to. */
export type Feed = {
  /** The client's name for it. */
  id: number;
  wish: Wish;
  /**
   * Null when every row counts. The values are already in the column's own type.
   */
  condition: { column: string; operator: Filter['operator']; values: Scalar[] } | null;
};

/** A feed that can't be opened, with the reason for the client. */
export class FeedFault extends Error {}

export function wishOf(asked: Record<string, unknown>): Wish {
  const read = (name: string) => {
    // Missing, empty and non-string values all become `*`. The event is put in capitals below, so
    // `insert` matches `INSERT`.
    const value = asked[name];
    return typeof value === 'string' && value !== '' ? value : '*';
  };
  return { event: read('event').toUpperCase(), schema: read('schema'), table: read('table'), filter: read('filter') };
}

export async function openFeed(
  db: Database,
  tables: Tables,
  { person }: Channel,
  id: number,
  wish: Wish,
): Promise<Feed> {
  const told = `[event: ${wish.event}, schema: ${wish.schema}, table: ${wish.table}, filter: ${wish.filter}]`;
  // Without a named table there are no columns to check a filter against.
  if (wish.table === '*') return { id, wish, condition: null };
  const table = await tables.find(wish.schema, wish.table);
  if (!table) {
    throw new FeedFault(
      `Unable to subscribe to changes with given parameters. Please check Realtime is enabled for the given connect parameters: ${told}`,
    );
  }
  if (wish.filter === '*') return { id, wish, condition: null };
  const filter = readFilter(wish.filter);
  if (!filter) throw new FeedFault(`Error parsing \`filter\` params: ${told}`);
  const column = table.columns.find(({ name }) => name === filter.column);
  // A column that doesn't exist and one that the person's role isn't listed for get the same
  // answer.
  if (!column?.roles.includes(person.role)) throw new FeedFault(`invalid column for filter ${filter.column}`);
  try {
    // Postgres converts the values, so that they are written as in the changes they are compared
    // with: `007` for an integer column becomes 7. The values travel as a parameter; only the cast
    // is part of the query's text.
    const { rows } = await db.query<{ values: Scalar[] }>(
      `select json_agg(value::${column.cast}) as values from json_array_elements_text($1::json) value`,
      [JSON.stringify(filter.values)],
    );
    return { id, wish, condition: { ...filter, values: rows[0]?.values ?? [] } };
  } catch (error) {
    // A value that doesn't fit the column, such as `abc` for an integer, is the client's mistake
    // and becomes the reason it is told.
    throw isSqlError(error) ? new FeedFault(error.message) : error;
  }
}

export function hears({ wish, condition }: Feed, table: Table, { type, record, old }: ChangeNote): boolean {
  if (!table.events.includes(type)) return false;
  const wanted = (asked: string, given: string) => asked === '*' || asked === given;
  if (!wanted(wish.event, type) || !wanted(wish.schema, table.schema) || !wanted(wish.table, table.name)) return false;
  if (!condition) return true;
  const { column, operator, values } = condition;
  // Of a deleted row only the identity is known, so a filter on another column never matches.
  if (type === 'DELETE' && !table.columns.some(({ name, identity }) => identity && name === column)) return false;
  // The old row serves when there is no new one. With `age=gte.18`, a record whose age is 21
  // passes, and one whose age is null doesn't.
  return passes(operator, (record ?? old)?.[column] as Scalar | null, values);
}
