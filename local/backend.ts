import { readFileSync } from 'node:fs';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { fileURLToPath } from 'node:url';
import { createAuth } from './auth/service';
import { createBuiltApp, type OnNewApp } from './builtApp';
import { KEYS_FILE, openDataFolder } from './dataFolder';
import type { Database } from './database/database';
import { freshDatabase } from './database/fresh';
import { migrate } from './database/migrations';
import { openDatabase } from './database/open';
import { preparePlatform } from './database/platform';
import { seed } from './database/seed';
import { createFunctions } from './functions/service';
import { createGateway, type Services, type Visit } from './gateway';
import type { Answer } from './http';
import { keptKeys, makeKeys } from './keys';
import { log } from './log';
import { createMailbox } from './mailbox';
import { createRealtime } from './realtime/service';
import { createRest } from './rest/service';
import { listen } from './server';
import type { Ground } from './service';
import { changeSettings, readSettings, type SettingsChange } from './settings';
import { createPushService, type PushService } from './site/pushService';
import { listSamplePeople } from './site/samplePeople';
import { createSite } from './site/site';
import { isThisMachine } from './site/visitors';
import { storeSamples } from './storage/samples';
import { createStorage } from './storage/service';
import { startUpkeep } from './upkeep';

const PROJECT = fileURLToPath(new URL('../supabase', import.meta.url));
const SEED = join(PROJECT, 'seed.sql');

export type Options = {
  /** Any free one when left out. */
  port?: number;
  /** Who can reach it: this machine alone when left out. */
  host?: string;
  /** Where everything is kept; in memory when left out. */
  data?: string;
  /** Empties that folder first. */
  fresh?: boolean;
  /** The address of a Postgres server to use in place of the embedded one. */
  database?: string;
  /** The folder of the built app. */
  app?: string;
  /** Sends it unpacked: tests load it very often, and inside one machine a copy is faster. */
  unpacked?: boolean;
  /** Tells of every new build in that folder; open pages then load it. */
  onNewApp?: OnNewApp;
  /** Where the migrations are; tests bring their own. */
  migrations?: string;
  /** Where the server functions are. */
  functions?: string;
  /** Whether new data begins with the sample people. */
  seed?: boolean;
  /** What differs from `supabase/config.toml`. */
  settings?: SettingsChange;
};

type AtEnd = (release: () => unknown) => void;

export type Backend = Awaited<ReturnType<typeof startBackend>>;

/** A whole project in this process. When it can't start, it leaves nothing running. */
export async function startBackend(options: Options = {}) {
  const releases: (() => unknown)[] = [];
  let closing: Promise<void> | undefined;
  async function releaseAll() {
    for (const release of releases.reverse()) {
      try {
        await release();
      } catch (error) {
        log('something did not close', error); // the rest still has to
      }
    }
  }
  try {
    const started = await start(options, (release) => releases.push(release));
    return { ...started, close: () => (closing ??= releaseAll()) };
  } catch (error) {
    await releaseAll();
    throw error;
  }
}

/** Starts one thing after the other and hands over how each ends; they end in the opposite order. */
async function start(options: Options, atEnd: AtEnd) {
  const host = options.host ?? '127.0.0.1';
  const config = readSettings(readFileSync(join(PROJECT, 'config.toml'), 'utf8'));
  const server = await listen(options.port ?? 0, host);
  atEnd(server.close);

  const folder = options.data === undefined ? await mkdtemp(join(tmpdir(), 'velmora-')) : resolve(options.data);
  atEnd(
    options.data === undefined
      ? () => rm(folder, { recursive: true, force: true })
      : await openDataFolder(folder, options.fresh),
  );
  const kept = (name: string) => (options.data === undefined ? null : join(folder, name));
  const keysFile = kept(KEYS_FILE);
  const keys = keysFile === null ? makeKeys() : keptKeys(keysFile);

  const db = await openData(kept('postgres'), options, atEnd);
  const isOpen = !isThisMachine(host);
  const isNew = options.seed === true && !isOpen && (await seed(db, SEED));
  if (isOpen && (await listSamplePeople(db, SEED)).length > 0) {
    throw new Error('The sample people have a password that everybody knows. Use --fresh or another --data.');
  }

  const ground: Ground = {
    ...keys,
    db,
    settings: changeSettings(config, options.settings ?? {}),
    folder,
    mailbox: createMailbox(kept('mails.jsonl')),
    origin: () => server.url,
    log,
  };
  const services: Services = {
    'auth/v1': createAuth(ground),
    'rest/v1': createRest(ground),
    'realtime/v1': createRealtime(ground),
    'storage/v1': createStorage(ground),
    'functions/v1': createFunctions(ground, { folder: options.functions, databaseUrl: options.database }),
  };
  for (const service of Object.values(services)) {
    atEnd(() => service.stop?.());
    await service.start?.();
  }
  atEnd(startUpkeep(db, log));
  atEnd(server.quiet);
  const pushService = createPushService(db, log);
  atEnd(pushService.stop);
  server.open(createGateway(ground, services, createPages(ground, pushService, host, options)));
  if (isNew) await storeSamples(join(PROJECT, 'samples'), server.url, keys.serviceKey);
  return { url: server.url, anonKey: keys.anonKey, serviceKey: keys.serviceKey, db, mailbox: ground.mailbox };
}

/** The database with everything that the migrations ask for. */
async function openData(folder: string | null, options: Options, atEnd: AtEnd): Promise<Database> {
  const { migrations = join(PROJECT, 'migrations'), database: address = null } = options;
  if (folder === null && address === null) {
    const db = await freshDatabase(migrations); // copied, because tests start very many
    atEnd(db.close);
    return db;
  }
  const db = await openDatabase({ folder, address }).catch((error: NodeJS.ErrnoException) => {
    if (address === null) throw error;
    throw new Error(`Can't use the Postgres server: ${error.message || error.code}`, { cause: error });
  });
  atEnd(db.close);
  await preparePlatform(db);
  await migrate(db, migrations);
  return db;
}

/** Everything that is no service: the pages under `/local`, and the app at all other addresses. */
function createPages(ground: Ground, pushService: PushService, host: string, options: Options) {
  const { app: folder, unpacked = false, onNewApp } = options;
  const site = createSite(ground, pushService, host, SEED);
  const app = folder === undefined ? async () => null : createBuiltApp(folder, ground.anonKey, onNewApp);

  return async function visit(asked: Visit): Promise<Answer> {
    if (asked.method !== 'GET' && asked.method !== 'HEAD') {
      const headers = { Allow: 'GET, HEAD' };
      if (asked.method === 'OPTIONS') return { status: 204, headers };
      return { status: 405, headers, body: { message: 'This address can only be read.' } };
    }
    const headers = unpacked ? { ...asked.headers, 'accept-encoding': 'identity' } : asked.headers;
    const found = await (asked.path[0] === 'local' ? site(asked) : app({ ...asked, headers }));
    if (found) return found;
    if (asked.path.length === 0) return { status: 302, headers: { Location: '/local' } }; // no app has been built
    return { status: 404, body: { message: 'There is nothing at this address.' } };
  };
}
