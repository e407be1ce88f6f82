/*
 * Checks both ways to delete: the whole folder while the page has opened no database, and the
 * refusal while a connection holds it. The order counts, because after the first open
 * `deleteDatabases` goes file by file.
 */
import { expect, it } from 'vitest';
import { deleteDatabases, openDatabase } from './database';
import { deleteDatabaseFolder } from './databaseFolder';
import { storage } from './storage';

const folders = async () => {
  const found = [];
  for await (const [name] of (await navigator.storage.getDirectory()).entries()) found.push(name);
  return found;
};

it('deletes what earlier pages have stored without loading SQLite, but nothing that is in use', async () => {
  const files = await navigator.storage.getDirectory();
  // Laid out by hand as an earlier page would have left it: the library's folder, and a note for
  // one database.
  await files.getDirectoryHandle('expo-sqlite', { create: true });
  await storage.write('velmora.stored.database.messages.db', 'used');
  await deleteDatabases();
  expect([await folders(), await storage.keys('velmora.stored.')]).toEqual([[], []]);

  const db = await openDatabase('messages.db');
  expect(await folders()).toEqual(['expo-sqlite']);
  await expect(deleteDatabaseFolder?.()).rejects.toThrow(/modif/i);
  // The refused deletion must leave the connection fit for use.
  await db.exec('create table messages (body)');
  await db.close();
});
