import { randomUUID } from 'node:crypto';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createClient, type SupabaseClientOptions } from '@supabase/supabase-js';
import { WebSocket } from 'ws';
import { freshDatabase } from './database/fresh';
import { createGateway, type Services } from './gateway';
import { makeKeys } from './keys';
import { createMailbox } from './mailbox';
import { listen } from './server';
import type { Ground } from './service';
import { DEFAULT_SETTINGS, type Settings } from './settings';
import { signToken } from './tokens';

export type Host = Awaited<ReturnType<typeof hostServices>>;

type Options = {
  settings?: Partial<Settings>;
  /** Tables of the test's own. The project's migrations don't run, so they can change without disturbing it. */
  schema?: string;
  /** In milliseconds; for the times in tokens. */
  now?: () => number;
};

/** For tests: some of the services alone, behind their real address, on a database and in a folder of their own. */
export async function hostServices(
  servicesOf: (ground: Ground) => Services,
  { settings = {}, schema, now = Date.now }: Options = {},
) {
  const folder = await mkdtemp(join(tmpdir(), 'velmora-test-'));
  const [db, server] = await Promise.all([
    freshDatabase(folder, process.env.VELMORA_TEST_DATABASE || null), // no migrations are in it
    listen(0, '127.0.0.1'),
  ]);
  if (schema !== undefined) await db.exec(schema);
  const keys = makeKeys();
  const logged: string[] = [];
  const ground: Ground = {
    db,
    settings: { ...DEFAULT_SETTINGS, ...settings },
    ...keys,
    folder,
    mailbox: createMailbox(),
    origin: () => server.url,
    log: (message, error) => void logged.push(error instanceof Error ? `${message}: ${error.message}` : message),
  };
  const services = servicesOf(ground);
  for (const service of Object.values(services)) await service.start?.();
  server.open(createGateway(ground, services, async () => ({ status: 404 })));

  const tokenOf = (id: string, lifetime = 3600) => {
    const iat = Math.floor(now() / 1000);
    return signToken(
      { sub: id, role: 'authenticated', session_id: randomUUID(), iat, exp: iat + lifetime },
      keys.secret,
    );
  };
  /** A client of the app's own kind; a stranger has the public key and nothing else. */
  const clientOf = (options: SupabaseClientOptions<'public'> = {}, key = keys.anonKey) =>
    createClient(server.url, key, { realtime: { transport: WebSocket as never }, ...options });

  return {
    ground,
    db,
    url: server.url,
    logged,
    tokenOf,
    clientOf,
    person(id: string = randomUUID()) {
      const token = tokenOf(id);
      return { id, token, client: clientOf({ accessToken: async () => token }) };
    },
    async close() {
      for (const service of Object.values(services)) await service.stop?.();
      await server.close();
      await db.close();
      await rm(folder, { recursive: true, force: true });
    },
  };
}
