import { randomUUID } from 'node:crypto';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createClient, type RealtimeChannel, type SupabaseClient } from '@supabase/supabase-js';
import { WebSocket } from 'ws';
import { freshDatabase } from '../database/fresh';
import { createGateway } from '../gateway';
import { makeKeys } from '../keys';
import { createMailbox } from '../mailbox';
import { listen } from '../server';
import type { Ground } from '../service';
import { DEFAULT_SETTINGS } from '../settings';
import { signToken } from '../tokens';
import { createRealtime } from './service';

/** The realtime service alone, behind its real address, with tables of the test's own and a clock that tests move. */
export async function startRealtime(schema: string) {
  const noMigrations = await mkdtemp(join(tmpdir(), 'velmora-test-'));
  const db = await freshDatabase(noMigrations, process.env.VELMORA_TEST_DATABASE || null);
  await db.exec(schema);
  const server = await listen(0, '127.0.0.1');
  const complaints: unknown[] = [];
  const ground: Ground = {
    ...makeKeys(),
    db,
    settings: DEFAULT_SETTINGS,
    folder: '',
    mailbox: createMailbox(),
    origin: () => server.url,
    log: (message, error) => complaints.push([message, error]),
  };
  let ahead = 0;
  const service = createRealtime(ground, () => Date.now() + ahead);
  await service.start?.();
  server.open(createGateway(ground, { 'realtime/v1': service }, async () => ({ status: 404 })));
  const clients: SupabaseClient[] = [];

  const tokenFor = (id: string, lifetime = 3600) => {
    const now = Math.floor((Date.now() + ahead) / 1000);
    return signToken(
      { sub: id, role: 'authenticated', iat: now, exp: now + lifetime, session_id: randomUUID() },
      ground.secret,
    );
  };
  return {
    db,
    url: server.url,
    anonKey: ground.anonKey,
    complaints,
    tokenFor,
    /** Moves the service's clock. */
    pass: (seconds: number) => void (ahead += seconds * 1000),
    /** One phone of a person; of nobody when there is no token. */
    async phone(token?: string | (() => string)) {
      const client = createClient(server.url, ground.anonKey, {
        accessToken: async () => (typeof token === 'function' ? token() : (token ?? null)),
        realtime: { transport: WebSocket as never },
      });
      clients.push(client);
      await client.realtime.setAuth(); // or the first channel may join before the client knows its token
      return client;
    },
    /** Every phone hangs up. */
    async hangUp() {
      await Promise.all(clients.splice(0).map((client) => client.realtime.disconnect()));
    },
    async close() {
      await this.hangUp();
      await service.stop?.();
      await server.close();
      await db.close();
      await rm(noMigrations, { recursive: true });
    },
  };
}

export type RealtimeKit = Awaited<ReturnType<typeof startRealtime>>;

/** Waits until a check no longer throws, with patience for a busy machine. */
export async function soon<T>(check: () => T): Promise<T> {
  const deadline = Date.now() + 10_000;
  for (;;) {
    try {
      return check();
    } catch (error) {
      if (Date.now() > deadline) throw error;
      await new Promise((resolve) => setTimeout(resolve, 10));
    }
  }
}

/** Resolves once joined; rejects with the text that the client reports. */
export const joined = (channel: RealtimeChannel, hear?: (status: string) => void) =>
  new Promise<RealtimeChannel>((resolve, reject) => {
    channel.subscribe((status, error) => {
      hear?.(status);
      if (status === 'SUBSCRIBED') resolve(channel);
      else reject(new Error(`${status}: ${error?.message}`));
    });
  });
