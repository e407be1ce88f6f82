import type { Database } from '../database/database';

type Column = {
  name: string;
  type: string;
  /** The type as SQL names it in a cast. */
  cast: string;
  key: boolean;
  /** Whether changes carry the column's old value. */
  identity: boolean;
  /** The roles that may read it. */
  roles: string[];
};

export type Table = {
  oid: number;
  schema: string;
  name: string;
  /** Whether policies decide who reads which row. */
  secured: boolean;
  /** The changes that the publication tells. */
  events: string[];
  columns: Column[];
};

export type Tables = ReturnType<typeof createTables>;

/** The published tables, read again only when the schema has changed. */
export function createTables(db: Database) {
  let known: Promise<Map<number, Table>> | null = null;

  async function read() {
    await db.query('select realtime.follow_publication()');
    const { rows } = await db.query<Table>('select * from realtime.published_tables');
    return new Map(rows.map((table) => [Number(table.oid), table]));
  }

  function all() {
    if (known) return known;
    const reading = read();
    known = reading;
    reading.catch(() => {
      if (known === reading) known = null; // the next one tries again
    });
    return reading;
  }

  async function find(schema: string, name: string) {
    return [...(await all()).values()].find((table) => table.schema === schema && table.name === name);
  }

  return {
    all,
    forget() {
      known = null;
    },
    /** A table may have been published a moment ago, with the news of it still under way. */
    async find(schema: string, name: string): Promise<Table | undefined> {
      const found = await find(schema, name);
      if (found) return found;
      known = null;
      return find(schema, name);
    },
  };
}
