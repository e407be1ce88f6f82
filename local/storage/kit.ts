/*
 * Starts the services it is given behind a gateway on a free local port, so that tests speak to
 * them over real HTTP. The services share one ground: a database, a temporary folder, fresh keys,
 * a mailbox and a log kept in memory. Callers get clients that differ just in their key and token.
 * Whoever calls it has to call `close` at the end, or the server, the database and the folder
 * stay.
 */
import { createClient } from '@supabase/supabase-js';
import { randomUUID } from 'node:crypto';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import WebSocket from 'ws';
import { freshDatabase } from '../database/fresh';
import { createGateway, type Services } from '../gateway';
import { makeKeys } from '../keys';
import { createMailbox } from '../mailbox';
import { listen } from '../server';
import type { Ground } from '../service';
import { DEFAULT_SETTINGS, type Settings } from '../settings';
import { signToken } from '../tokens';

export type Host = Awaited<ReturnType<typeof hostServices>>;

/** Some of the services alone, on a database and in a folder of their own, without the project's own migrations. */
export async function hostServices(servicesOf: (ground: Ground) => Services, settings: Partial<Settings> = {}) {
  const folder = await mkdtemp(join(tmpdir(), 'velmora-test-'));
  const [db, server] = await Promise.all([
    freshDatabase(folder, process.env.VELMORA_TEST_DATABASE || null), // no migrations are in it
    listen(0, '127.0.0.1'),
  ]);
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
  // One after another, and before the gateway is handed to the server, so that no request meets a
  // service that is still starting.
  for (const service of Object.values(services)) await service.start?.();
  server.open(createGateway(ground, services, async () => ({ status: 404 })));

  // The lifetime is in seconds and may be negative: -1 gives a well signed token that ended a
  // second ago.
  const tokenOf = (id: string, lifetime = 3600) =>
    signToken({ sub: id, role: 'authenticated', exp: Math.floor(Date.now() / 1000) + lifetime }, keys.secret);
  const clientOf = (key: string, token?: string) =>
    createClient(server.url, key, {
      realtime: { transport: WebSocket as never },
      ...(token !== undefined && { accessToken: async () => token }),
    });

  return {
    ground,
    logged,
    tokenOf,
    /** A stranger has the public key and nothing else. */
    stranger: () => clientOf(keys.anonKey),
    withKey: (key: string) => clientOf(key),
    // Without an id each call makes somebody new. Nothing is written to the database for them: the
    // token alone carries who they are.
    person(id: string = randomUUID()) {
      const token = tokenOf(id);
      return { id, token, client: clientOf(keys.anonKey, token) };
    },
    // The folder goes last, when nothing that was started here works in it any more.
    async close() {
      for (const service of Object.values(services)) await service.stop?.();
      await server.close();
      await db.close();
      await rm(folder, { recursive: true, force: true });
    },
  };
}
