import { parseArgs } from 'node:util';
import { runBackend } from '../local/runBackend';
import { builtApp } from './builtApp';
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
    if (!/^\d{1,5}$/.test(port) || Number(port) > 65_535) throw new Error('--port takes a number up to 65535');
    if (fresh && memory) throw new Error('--memory always starts over, so it does not go with --fresh');
    return { port: Number(port), fresh, memory, help };
  } catch (error) {
    console.error(`${(error as Error).message}\n\n${USAGE}`);
    process.exit(2);
  }
}

async function main() {
  const { port, fresh, memory, help } = readFlags();
  if (help) return console.log(USAGE);
  const data = memory ? undefined : '.local/data';
  console.log('Starting the backend …');
  const starting = runBackend({ port, data, fresh, app: 'dist/web', seed: true });
  try {
    const [{ url }] = await Promise.all([starting, builtApp('web', console.log)]);
    console.log(`
Velmora is at ${url}

  Sample people   ada@velmora.test, noor@velmora.test, sam@velmora.test
  Their password  evening-light
  Mails, pushes   ${url}/local

Ctrl+C ends it.`);
    openBrowser(url);
  } catch (error) {
    console.error(error instanceof Error ? error.message : error);
    await starting.then((backend) => backend.close()).catch(() => {});
    process.exit(1);
  }
}

void main();
