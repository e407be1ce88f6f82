import { parseArgs } from 'node:util';
import type { Options } from './backend';

export const HELP = `npm run backend -- [flags]

  --port <number>       where it listens (54321)
  --host <address>      who can reach it: 127.0.0.1, this machine alone, unless told otherwise. Beyond it there are no
                        sample people, and /local opens on this machine only
  --data <folder>       where everything is kept (.local/data)
  --memory              keep nothing in place of that
  --fresh               empty the folder first
  --database <address>  use a Postgres server: postgres://user:password@host/name
  --help                show this

When it is ready it prints one line of JSON: its address and its keys.

It is made for development. To run a server of your own for other people, take Supabase's self-hosting:
https://supabase.com/docs/guides/self-hosting`;

/** What the command line asks for; throws a sentence for flags that make no sense. */
export function readFlags(args: string[]): Options | 'help' {
  const { values } = parseArgs({
    args,
    options: {
      port: { type: 'string', default: '54321' },
      host: { type: 'string' },
      data: { type: 'string' },
      memory: { type: 'boolean', default: false },
      fresh: { type: 'boolean', default: false },
      database: { type: 'string' },
      help: { type: 'boolean', default: false },
    },
  });
  const { port, host, data, memory, fresh, database, help } = values;
  if (help) return 'help';
  if (!/^\d{1,5}$/.test(port) || Number(port) > 65_535) throw new Error(`--port ${port} is no port`);
  for (const [name, value] of Object.entries({ host, data, database })) {
    if (value === '') throw new Error(`--${name} is empty`);
  }
  if (memory && data !== undefined) throw new Error('--memory keeps nothing, so it does not go with --data');
  if (memory && fresh) throw new Error('--memory always starts over, so it does not go with --fresh');
  if (database !== undefined) {
    if (!/^postgres(ql)?:\/\//.test(database))
      throw new Error('--database takes an address that begins with postgres://');
    if (fresh)
      throw new Error('--fresh does not empty a database on a server; give --database the address of an empty one');
  }
  return { port: Number(port), host, data: memory ? undefined : (data ?? '.local/data'), fresh, database };
}
