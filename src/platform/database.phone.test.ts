/*
 * Tests opening and deleting against a fake expo-sqlite that keeps file names in a map, each with
 * a rising number for when it was made. While isBusy is set, its deletions fail.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { deleteDatabases, openDatabase } from './database.ts';

/** Files by name, each with when it was made. */
const phone = vi.hoisted(() => ({ files: new Map<string, number>(), made: 0, isBusy: false }));

vi.mock('./databaseFolder', () => import('./databaseFolder.ts'));
vi.mock('expo-sqlite', () => ({
  async openDatabaseAsync(name: string) {
    for (const file of [name, `${name}-wal`]) if (!phone.files.has(file)) phone.files.set(file, ++phone.made);
    return { closeAsync: async () => {} };
  },
  async deleteDatabaseAsync(name: string) {
    if (phone.isBusy) throw new Error(`Unable to delete the database file for '${name}' database`);
    if (!phone.files.delete(name)) throw new Error(`Database '${name}' not found`);
  },
}));

beforeEach(async () => {
  // This comes first, because a busy phone would keep the files of the test before.
  phone.isBusy = false;
  await deleteDatabases();
});

it('deletes every database with all its files, whoever has it open', async () => {
  await Promise.all([openDatabase('messages.db'), openDatabase('secret.db')]);
  // Deleting a file that is gone fails with "not found", which must not keep the others from being
  // deleted.
  phone.files.delete('secret.db-wal');
  await deleteDatabases();
  expect([...phone.files.keys()]).toEqual([]);
});

it('lets nobody open what could not be deleted, before it is', async () => {
  await openDatabase('messages.db');
  const before = phone.made;
  phone.isBusy = true;
  await deleteDatabases();
  await expect(openDatabase('messages.db')).rejects.toThrow('Unable to delete');
  phone.isBusy = false;
  await openDatabase('messages.db');
  expect(Math.min(...phone.files.values())).toBeGreaterThan(before);
  await openDatabase('messages.db');
  // The open after the failure made the database and its -wal, numbered before + 1 and before + 2;
  // the last one found both and made none.
  expect(phone.made).toBe(before + 2);
});
