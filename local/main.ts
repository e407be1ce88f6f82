import { fileURLToPath } from 'node:url';
import { startBackend } from './backend';
import { HELP, readFlags } from './flags';
import { log } from './log';

/** Runs the backend until it is told to end. Standard output is for other programs: one line once it is ready. */
async function main() {
  const options = readFlags(process.argv.slice(2));
  if (options === 'help') return console.log(HELP);
  console.log = console.info = console.debug = console.error;

  // A mistake in one request must not end everybody else's.
  process.on('uncaughtException', (error) => log('something failed outside a request', error));

  const app = fileURLToPath(new URL('../dist/web', import.meta.url));
  const starting = startBackend({ ...options, app, seed: true });
  let askedAt = 0;
  const end = () => {
    // Asked again, it does not have to be tidy. One key press can arrive twice, straight and through a parent.
    if (askedAt > 0 && Date.now() - askedAt > 500) process.exit(1);
    if (askedAt > 0) return;
    askedAt = Date.now();
    starting
      .then((backend) => backend.close())
      .then(
        () => process.exit(0),
        () => {},
      );
  };
  process.on('SIGINT', end).on('SIGTERM', end);

  const { url, anonKey, serviceKey } = await starting;
  process.stdout.write(`${JSON.stringify({ url, anonKey, serviceKey })}\n`);
}

main().catch((error: unknown) => {
  console.error(error instanceof Error ? error.message : error);
  console.error('`npm run backend -- --help` shows the flags.');
  process.exit(1);
});
