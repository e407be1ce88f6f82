import { spawn } from 'node:child_process';
import { parseArgs } from 'node:util';
import { startBackend } from '../local/backend';
import { builtApp } from './builtApp';

const USAGE = `npm start -- [--port 4400] [--memory]

  --port    where the app is served
  --memory  keep nothing: start with the sample people, and forget everything at the end`;

function readFlags() {
  try {
    const options = { port: { type: 'string' }, memory: { type: 'boolean' }, help: { type: 'boolean' } } as const;
    const { values } = parseArgs({ options });
    const port = Number(values.port ?? 4400);
    if (!Number.isInteger(port) || port < 0 || port > 65535) throw new Error(`--port takes a number up to 65535`);
    return { port, memory: values.memory ?? false, help: values.help ?? false };
  } catch (error) {
    console.error(`${(error as Error).message}\n\n${USAGE}`);
    process.exit(2);
  }
}

/** Shows the address in the browser of whoever sits at this terminal. */
function openBrowser(address: string) {
  if (!process.stdout.isTTY || process.env.CI) return;
  const opener = { darwin: 'open', win32: 'explorer' }[process.platform as string] ?? 'xdg-open';
  spawn(opener, [address], { stdio: 'ignore', detached: true })
    .on('error', () => {}) // the address is on the screen anyway
    .unref();
}

async function main() {
  const { port, memory, help } = readFlags();
  if (help) return console.log(USAGE);
  const app = await builtApp('web', (line) => console.log(line));
  console.log('Starting the backend …');
  const backend = await startBackend({ port, app, seed: true, ...(memory ? {} : { data: '.local/data' }) });
  console.log(`
Velmora is at ${backend.url}

  Sample people   ada@velmora.test, noor@velmora.test, sam@velmora.test
  Their password  evening-light
  Mails, pushes   ${backend.url}/local

Ctrl+C ends it.`);
  openBrowser(backend.url);
  const end = () => void backend.close().then(() => process.exit(0));
  process.once('SIGINT', end).once('SIGTERM', end);
}

main().catch((error: unknown) => {
  console.error(error instanceof Error ? error.message : error);
  process.exit(1);
});
