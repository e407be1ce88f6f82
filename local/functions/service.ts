import { existsSync } from 'node:fs';
import { readFile, rm } from 'node:fs/promises';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { parseEnv } from 'node:util';
import type { Answer, Call } from '../http';
import type { Ground, Service } from '../service';
import { areUnchanged, bundle, stampOf, type Stamps } from './bundle';
import { notStarted, startWorker, type FunctionWorker } from './worker';

type Options = {
  /** Holds a folder for each function, and `.env` for what they are told beside the address and the keys. */
  folder?: string;
  /** In milliseconds, until an answer begins. */
  patience?: number;
  /** The address of the Postgres server, when there is one. */
  databaseUrl?: string;
};

const FOLDER = fileURLToPath(new URL('../../supabase/functions', import.meta.url));

type Running = { worker: FunctionWorker; madeOf: Stamps };

export function createFunctions(
  ground: Ground,
  { folder = FOLDER, patience = 150_000, databaseUrl }: Options = {},
): Service {
  const running = new Map<string, Promise<Running>>();
  /** Also those that were replaced and still have something to answer. */
  const workers = new Set<FunctionWorker>();
  let builds = 0;

  /** The function's worker: the one there is, or a new one when it ended or a file of it changed. */
  async function workerOf(name: string, entry: string): Promise<FunctionWorker> {
    const known = running.get(name);
    const old = await known?.catch(() => null);
    if (old && (await areUnchanged(old.madeOf)) && old.worker.isUsable()) return old.worker;
    if (running.get(name) !== known) return workerOf(name, entry); // another caller was faster
    const starting = start(name, entry);
    running.set(name, starting);
    old?.worker.retire();
    return (await starting).worker;
  }

  async function start(name: string, entry: string): Promise<Running> {
    const outfile = join(ground.folder, 'functions', `${name}-${++builds}.mjs`);
    const madeOf = await bundle(entry, outfile);
    const envFile = join(folder, '.env');
    madeOf.set(envFile, await stampOf(envFile));
    const own = existsSync(envFile) ? parseEnv(await readFile(envFile, 'utf8')) : {};
    const env = {
      ...(own as Record<string, string>),
      SUPABASE_URL: ground.origin(),
      // By their newer names and by those that are being retired.
      SUPABASE_PUBLISHABLE_KEYS: JSON.stringify({ default: ground.anonKey }),
      SUPABASE_SECRET_KEYS: JSON.stringify({ default: ground.serviceKey }),
      SUPABASE_ANON_KEY: ground.anonKey,
      SUPABASE_SERVICE_ROLE_KEY: ground.serviceKey,
      ...(databaseUrl !== undefined && { SUPABASE_DB_URL: databaseUrl }),
    };
    const worker = startWorker(outfile, { env, patience, log: (text) => ground.log(`function ${name}: ${text}`) });
    workers.add(worker);
    void worker.ended.then(() => {
      workers.delete(worker);
      rm(outfile, { force: true }).catch(() => {}); // a file left behind is in nobody's way
    });
    return { worker, madeOf };
  }

  /** A browser's question whether it may call carries no token, so it always gets in. */
  const isOpen = ({ method, path: [name = ''] }: Call) =>
    method === 'OPTIONS' || ground.settings.openFunctions.includes(name);

  return {
    async handle(call): Promise<Answer> {
      const [name = ''] = call.path;
      const entry = join(folder, name, 'index.ts');
      if (!/^[a-z\d][\w-]*$/i.test(name) || !existsSync(entry)) return UNKNOWN;
      if (!isOpen(call) && !call.headers.authorization) return unauthorized('Missing authorization header');
      const hasBody = call.method !== 'GET' && call.method !== 'HEAD';
      const body = hasBody ? new Uint8Array(await call.bytes()) : null;
      let worker: FunctionWorker;
      try {
        worker = await workerOf(name, entry);
      } catch (error) {
        const why = error instanceof Error ? error.message : String(error);
        ground.log(`function ${name} can't be built: ${why}`);
        return notStarted(why);
      }
      // A hosted project's edge adds the caller's address to what the caller claims, and names it by itself.
      const forwarded = [call.headers['x-forwarded-for'], call.ip].filter(Boolean).join(', ');
      const seen = { ...call.headers, 'x-forwarded-for': forwarded, 'cf-connecting-ip': call.ip };
      const headers = Object.entries(seen).map(([key, value]): [string, string] => [key, String(value)]);
      const query = call.query.size > 0 ? `?${call.query}` : '';
      const url = `${call.origin}/${call.path.map(encodeURIComponent).join('/')}${query}`;
      return worker.ask({ url, method: call.method, headers, body, ip: call.ip });
    },
    badToken: () => unauthorized('Invalid JWT'),
    open: isOpen,
    async stop() {
      await Promise.allSettled(running.values()); // one may just be starting
      await Promise.all([...workers].map((worker) => worker.end()));
    },
  };
}

const UNKNOWN: Answer = { status: 404, body: { code: 'NOT_FOUND', message: 'Requested function was not found' } };
const unauthorized = (message: string): Answer => ({ status: 401, body: { code: 401, message } });
