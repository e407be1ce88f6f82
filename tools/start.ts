/*
 * Starts the backend and a child process that builds the app side by side, and prints the address
 * once both are ready. The child's word on each build goes through the listeners in `builds` to
 * the backend: null when it went well, otherwise the fault. When either fails to start, the
 * process ends with 1; wrong flags end it with 2 before anything has begun.
 */
import { fork } from 'node:child_process';
import { existsSync, watch } from 'node:fs';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { runBackend } from '../local/runBackend';
import { createListeners } from '../src/listeners';
import { openBrowser } from './openBrowser';

const USAGE = `npm start -- [--port 4400] [--fresh | --memory]

  --port    where the app is served
  --fresh   start over with new data
  --memory  keep nothing: start with the sample people, and forget everything at the end`;

function readFlags() {
  try {
    const options = {
      port: { type: 'string' },
      fresh: { type: 'boolean' },
      memory: { type: 'boolean' },
      help: { type: 'boolean' },
    } as const;
    const { port = '4400', fresh = false, memory = false, help = false } = parseArgs({ options }).values;
    // The pattern turns away signs, fractions and an empty value, the bound what five digits can
    // still exceed: 65535 passes, 70000 does not.
    if (!/^\d{1,5}$/.test(port) || Number(port) > 65_535) throw new Error('--port takes a number up to 65535');
    if (fresh && memory) throw new Error('--memory always starts over, so it does not go with --fresh');
    return { port: Number(port), fresh, memory, help };
  } catch (error) {
    console.error(`${(error as Error).message}\n\n${USAGE}`);
    process.exit(2);
  }
}

/** Builds the app now, and again after every change to its source. Resolves when it is there. */
function buildApp(folder: string, tell: (fault: string | null) => void): Promise<void> {
  const builder = fork(join(__dirname, 'followingBuild.mts'), [folder], {
    execArgv: ['--import', 'tsx'],
    env: { ...process.env, NODE_ENV: 'production' },
  });
  return new Promise((resolve, reject) => {
    // A first build with a fault leaves the promise open, so the start waits until a change to the
    // source mends it. Later messages only reach `tell`, as a promise settles once.
    builder.on('message', (fault: string | null) => {
      if (fault === null) resolve();
      tell(fault);
    });
    builder.on('exit', () => reject(new Error('The app could not be built.')));
  });
}

/** The backend runs migrations as it starts. */
function tellOfMigrations() {
  const folder = join('supabase', 'migrations');
  const watcher = watch(folder, (event, file) => {
    // Deleting or renaming a file away also comes as `rename`; only a name that now exists counts.
    if (event !== 'rename' || !file?.endsWith('.sql') || !existsSync(join(folder, file))) return;
    console.log('There is a new migration. It runs when you start Velmora again.');
    watcher.close();
  });
}

async function main() {
  const { port, fresh, memory, help } = readFlags();
  if (help) return console.log(USAGE);
  const data = memory ? undefined : '.local/data';
  console.log('Starting the backend and building the app …');
  const app = join('dist', `start-${port}`); // several may run
  const builds = createListeners<[fault: string | null]>();
  // Not awaited here, so that the build runs meanwhile and the catch below can still reach the
  // backend.
  const starting = runBackend({ port, data, fresh, app, onNewApp: builds.add, seed: true });
  try {
    const [{ url }] = await Promise.all([starting, buildApp(app, builds.tell)]);
    console.log(`
Velmora is at ${url}

  Sample people   ada@velmora.test, noor@velmora.test, sam@velmora.test, ida@velmora.test
  Their password  evening-light
  Mails, pushes   ${url}/local

The page follows your changes to the source. Ctrl+C ends it.`);
    tellOfMigrations();
    openBrowser(url);
  } catch (error) {
    console.error(error instanceof Error ? error.message : error);
    // After a failed build the backend may still be starting, so this waits for it before closing.
    // If the backend itself failed, there is nothing to close and its error is already printed.
    await starting.then((backend) => backend.close()).catch(() => {});
    process.exit(1);
  }
}

void main();
