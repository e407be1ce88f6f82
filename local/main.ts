/*
 * Starts the backend from the command line: reads the flags, runs it, and hands its address and
 * keys as JSON to whoever started it; a failure ends with exit code 1.
 */
import { fileURLToPath } from 'node:url';
import { HELP, readFlags } from './flags';
import { runBackend } from './runBackend';

/** Standard output is for other programs: one line once the backend is ready. */
async function main() {
  const options = readFlags(process.argv.slice(2));
  if (options === 'help') return console.log(HELP);
  // Anything logged from here on goes to standard error and leaves the one line alone.
  console.log = console.info = console.debug = console.error;

  const app = fileURLToPath(new URL('../dist/web', import.meta.url));
  const { url, anonKey, serviceKey } = await runBackend({ ...options, app, seed: true });
  process.stdout.write(`${JSON.stringify({ url, anonKey, serviceKey })}\n`);
}

main().catch((error: unknown) => {
  console.error(error instanceof Error ? error.message : error);
  console.error('`npm run backend -- --help` shows the flags.');
  process.exit(1);
});
