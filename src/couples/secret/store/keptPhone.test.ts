/*
 * Fills a fake phone and server with the data kept in `keptPhone.json`, then reads, receives and
 * sends through the service, to show that old keys, sessions and sealed lines still work with
 * today's code.
 */
import { expect, it } from 'vitest';
import { createPhone, createServer, seeded } from '../service/phones.fake';
import { SECRET_DATABASE } from './secretHistory';
import kept from './keptPhone.json';

const ROOM = '5a1f0c3e-0000-4000-8000-000000000001';
/**
 * These ids can't be changed freely: the owner and the room are bound into each sealed line, and
 * `openLine` throws under any others.
 */
const ada = { userId: '0a000000-0000-4000-8000-000000000000', name: 'Ada' };
const noor = { userId: '0b000000-0000-4000-8000-000000000000', name: 'Noor' };

it('goes on with a chat as an earlier version left it on the phone', async () => {
  // Written down once, and never to be made anew: a version that can't read it would lose people's chats.
  const server = createServer();
  for (const [userId, key] of Object.entries(kept.keys)) server.keys.set(userId, key);
  server.rows.push(kept.waiting);
  const { service, held, database, said, phone } = createPhone(ada.userId, server, seeded(1));
  for (const [name, text] of Object.entries(kept.secrets)) held.set(name, text);
  await service.readChat(ada.userId, ROOM); // makes the tables
  for (const { id, sort_key, who, sealed, ttl } of kept.lines) {
    const values = [ada.userId, ROOM, id, sort_key, who, sealed, ttl];
    await (await database).run(`insert into secret_lines_v1 values (?, ?, ?, ?, ?, ?, ?, null)`, values);
  }
  // Written out in full, since under a new name the app would open an empty database and leave the
  // old chats behind.
  expect(SECRET_DATABASE).toBe('velmora-secret.db');
  expect(await service.prepare(ada.userId, ROOM, noor)).toMatchObject({ kind: 'ready' });
  await service.receive(ada.userId, ROOM, noor);
  expect(await said(ROOM)).toEqual(['them: The key is under the fern', 'me: Found it', 'them: Still here']);
  await service.write(ada.userId, ROOM, { text: 'Me too', ttl: 0 });
  expect(await service.sendWritten(ada.userId, ROOM, noor)).toBe('sent');
  // Ada's key on the server is still the kept one, and nothing was reported on the way.
  expect([server.keys.get(ada.userId), phone.reports]).toEqual([kept.keys[ada.userId as keyof typeof kept.keys], []]);
});
