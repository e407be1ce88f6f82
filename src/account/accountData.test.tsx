/*
 * Fills texts, secrets, files and a database with names the wipe spares and names it does not
 * know, wipes once, and reads each store back. No step is mocked, so this shows them working
 * together.
 */
import { beforeEach, expect, it } from 'vitest';
import { openDatabase } from '@/platform/kept/database';
import { files } from '@/platform/files/files';
import { secrets } from '@/platform/kept/secrets';
import { storage } from '@/platform/kept/storage';
import { wipeAccount } from './accountData';

/** By the names under which the app keeps them, or the auth client. */
const THE_PHONES = {
  texts: ['sb-backend-auth-token', 'velmora.session.endedElsewhere', 'velmora.browserPasskey', 'velmora.sounds'],
  secrets: ['velmora.session.key', 'velmora.couplesLock.v1'],
};

beforeEach(async () => {
  await storage.remove(...(await storage.keys('')));
  await Promise.all((await secrets.keys()).map(secrets.remove));
});

it('leaves nothing of what no list names, in none of the phone’s stores', async () => {
  const file = `${files.documents}new/voice.m4a`;
  const open = () => openDatabase('new.db');
  // 'new' lacks even the app's own prefix: a key goes unless its beginning is listed, whoever
  // wrote it.
  for (const key of [...THE_PHONES.texts, 'velmora.new', 'new']) await storage.write(key, 'text');
  for (const key of [...THE_PHONES.secrets, 'velmora.new', 'new']) await secrets.write(key, 'secret');
  await files.write(file, 'words');
  const db = await open();
  // The transaction is left open and the connection too, so the wipe meets a database that is
  // still in use.
  await db.exec('create table messages (body); begin; insert into messages values (1)');

  await wipeAccount();
  expect((await storage.keys('')).sort()).toEqual([...THE_PHONES.texts].sort());
  expect((await secrets.keys()).sort()).toEqual([...THE_PHONES.secrets].sort());
  expect(await secrets.read('velmora.session.key')).toBe('secret');
  expect(await files.list(files.documents)).toEqual([]);
  await db.close(); // whoever held it may not know yet
  const next = await open();
  // An empty schema shows that the table itself is gone, not only its rows.
  expect(await next.all('select name from sqlite_master')).toEqual([]);
  await next.close();
});
