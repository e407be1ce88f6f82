import { readFile } from 'node:fs/promises';
import type { Database } from '../database/database';
import { quoteText } from '../database/quoting';

export type Column = { name: string; type: string };
export type Table = {
  id: number;
  schema: string;
  name: string;
  columns: Column[];
  keys: { primary: boolean; columns: string[] }[];
};
/** A foreign key: each of its columns with the one it refers to. */
type Link = { name: string; from: number; to: number; columns: [string, string][] };
export type Procedure = {
  schema: string;
  name: string;
  arguments: (Column & { optional: boolean })[];
  answer: 'nothing' | 'value' | 'row';
  many: boolean;
  /** Whether it may change data. Others run in a transaction that can't. */
  writes: boolean;
};
export type Catalogue = {
  /** What is called before each request and may refuse it, as a migration has set it. */
  first: string | null;
  tables: Table[];
  links: Link[];
  procedures: Procedure[];
};

/**
 * The schema as the API sees it. Read again after `notify pgrst, 'reload schema'`, which every change of the schema
 * sends by itself, as on a hosted project.
 */
export function createCatalogue(db: Database, schemas: string[]) {
  let held: Promise<Catalogue> | null = null;
  let release: (() => Promise<void>) | null = null;
  const forget = () => void (held = null);

  async function read(): Promise<Catalogue> {
    const wanted = `{${schemas.map((schema) => JSON.stringify(schema)).join()}}`;
    const [row] = await db.batch<{ catalogue: string }>(
      `set local search_path = ''; set local rest.schemas = ${quoteText(wanted)};
       ${await readFile(new URL('./catalogue.sql', import.meta.url), 'utf8')}`,
    );
    return JSON.parse(row?.catalogue ?? '') as Catalogue;
  }

  return {
    current(): Promise<Catalogue> {
      if (held) return held;
      const reading = read();
      held = reading;
      reading.catch(() => {
        if (held === reading) forget(); // the next request tries again
      });
      return reading;
    },
    async start() {
      await db.exec(WATCH);
      release = await db.listen('pgrst', forget, forget);
    },
    stop: async () => release?.(),
  };
}

/** Only a superuser may have this; for other logins a change of the schema shows after a notice or a new start. */
const WATCH = `
do $do$ begin
  create or replace function extensions.pgrst_ddl_watch() returns event_trigger language plpgsql as $$ begin
    if not exists (select from pg_event_trigger_ddl_commands() where schema_name = 'pg_temp') then
      notify pgrst, 'reload schema';
    end if;
  end $$;
  drop event trigger if exists pgrst_ddl_watch;
  create event trigger pgrst_ddl_watch on ddl_command_end execute function extensions.pgrst_ddl_watch();
exception when insufficient_privilege then null;
end $do$;`;
