import { parseArgs } from 'node:util';

/** What a command was given. `--help`, and a flag that it doesn't know, end it with its usage. */
export function readFlags<Flag extends string>(usage: string, known: readonly Flag[], takesWords = false) {
  const options = Object.fromEntries([...known, 'help'].map((flag) => [flag, { type: 'boolean' } as const]));
  try {
    const { values, positionals: words } = parseArgs({ options, allowPositionals: takesWords });
    if (!values.help) return { words, has: (flag: Flag) => values[flag] === true };
    console.log(usage);
  } catch (error) {
    console.error(`${(error as Error).message}\n\n${usage}`);
    process.exit(2);
  }
  process.exit(0);
}
