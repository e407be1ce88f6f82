import { createClient } from '@supabase/supabase-js';
import { tmpdir } from 'node:os';
import WebSocket from 'ws';
import { freshDatabase } from '../database/fresh';
import { createGateway } from '../gateway';
import { makeKeys } from '../keys';
import { createMailbox } from '../mailbox';
import { listen } from '../server';
import type { Ground } from '../service';
import { DEFAULT_SETTINGS } from '../settings';
import { signToken } from '../tokens';
import { createRest } from './service';
import { ADA, BEN, TEST_SCHEMA } from './testSchema';

export type Host = Awaited<ReturnType<typeof hostRest>>;

/** The service alone, over the schema of the tests, as two people and a stranger meet it. */
export async function hostRest() {
  const [db, server] = await Promise.all([
    freshDatabase(undefined, process.env.VELMORA_TEST_DATABASE ?? null),
    listen(0, '127.0.0.1'),
  ]);
  await db.exec(TEST_SCHEMA);
  const keys = makeKeys();
  const settings = { ...DEFAULT_SETTINGS, api: { schemas: ['public', 'lab'], maxRows: 5000 } };
  const ground: Ground = {
    ...keys,
    db,
    settings,
    folder: tmpdir(), // nothing is kept there
    mailbox: createMailbox(),
    origin: () => server.url,
    log: console.error,
  };
  const rest = createRest(ground);
  await rest.start?.();
  server.open(createGateway(ground, { 'rest/v1': rest }, async () => ({ status: 404 })));

  const tokenOf = (id: string, lifetime = 3600) =>
    signToken({ sub: id, role: 'authenticated', exp: Math.floor(Date.now() / 1000) + lifetime }, keys.secret);
  const clientOf = (id?: string) =>
    createClient(server.url, keys.anonKey, {
      realtime: { transport: WebSocket as never },
      ...(id !== undefined && { accessToken: async () => tokenOf(id) }),
    });
  const schemaOf = (id?: string) => clientOf(id).schema('lab');

  return {
    db,
    rest,
    settings,
    url: `${server.url}/rest/v1`,
    tokenOf,
    /** What goes with a request that no client makes. */
    headersOf: (id: string) => ({
      apikey: keys.anonKey,
      Authorization: `Bearer ${tokenOf(id)}`,
      'Accept-Profile': 'lab',
      'Content-Profile': 'lab',
    }),
    ada: schemaOf(ADA),
    ben: schemaOf(BEN),
    stranger: schemaOf(),
    elsewhere: clientOf(ADA).schema('auth'),
    async close() {
      await rest.stop?.();
      await server.close();
      await db.close();
    },
  };
}
