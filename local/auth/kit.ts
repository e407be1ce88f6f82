import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createClient } from '@supabase/supabase-js';
import { WebSocket } from 'ws';
import { freshDatabase } from '../database/fresh';
import { createGateway } from '../gateway';
import { makeKeys } from '../keys';
import { createMailbox } from '../mailbox';
import { listen } from '../server';
import type { Ground } from '../service';
import { changeSettings, DEFAULT_SETTINGS, type SettingsChange } from '../settings';
import { createAuth } from './service';

/** A database with what a hosted project brings along, and none of the project's own migrations. */
async function bareDatabase() {
  const noMigrations = await mkdtemp(join(tmpdir(), 'velmora-none-'));
  const database = freshDatabase(noMigrations, process.env.VELMORA_TEST_DATABASE || null);
  return database.finally(() => rm(noMigrations, { recursive: true }));
}

/** The auth service alone, behind its real address, with a clock that tests move. */
export async function startAuth({ googleKeys, ...auth }: SettingsChange['auth'] & { googleKeys?: string } = {}) {
  const db = await bareDatabase();
  const server = await listen(0, '127.0.0.1');
  const ground: Ground = {
    ...makeKeys(),
    db,
    settings: changeSettings(DEFAULT_SETTINGS, { auth }),
    folder: '',
    mailbox: createMailbox(),
    origin: () => server.url,
    log: () => {},
  };
  let ahead = 0;
  const service = createAuth(ground, { now: () => Date.now() + ahead, ...(googleKeys && { googleKeys }) });
  server.open(createGateway(ground, { 'auth/v1': service }, async () => ({ status: 404 })));

  return {
    db,
    url: server.url,
    /** Moves the service's clock. */
    pass: (seconds: number) => void (ahead += seconds * 1000),
    /** One phone: what it keeps is its own. */
    phone: () =>
      createClient(server.url, ground.anonKey, {
        auth: { autoRefreshToken: false, persistSession: false },
        realtime: { transport: WebSocket as never },
      }).auth,
    async mailTo(email: string) {
      const [mail] = await ground.mailbox.list(email);
      if (!mail) throw new Error(`no mail to ${email}`);
      return { ...mail, code: mail.code ?? '', link: /https?:\S+/.exec(mail.text)?.[0] ?? '' };
    },
    mails: async (email: string) => (await ground.mailbox.list(email)).length,
    /** A request as no client would send it. */
    send: (method: string, path: string, body?: string, token: string = ground.anonKey) =>
      fetch(`${server.url}/auth/v1/${path}`, {
        method,
        headers: { apikey: ground.anonKey, Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' },
        body,
        redirect: 'manual',
      }),
    async close() {
      await server.close();
      await db.close();
    },
  };
}

export type AuthKit = Awaited<ReturnType<typeof startAuth>>;
export type Phone = ReturnType<AuthKit['phone']>;
