/*
 * Runs the phone's form of the database against a fake expo-sqlite that keeps no data, just file
 * names and the number under which each was made. The tests share `phone`, whose flags make
 * deleting fail or opening hang, and whose numbers tell a file that was kept from one that was
 * made again.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { deleteDatabases, openDatabase, renewDatabase } from './database.ts';

/** Files by name, each with when it was made. */
const phone = vi.hoisted(() => ({ files: new Map<string, number>(), made: 0, isBusy: false, isStuck: false }));

// The ending picks the phone's form, which has no folder to delete at once, so the files go one by
// one.
vi.mock('./databaseFolder', () => import('./databaseFolder.ts'));
vi.mock('expo-sqlite', () => ({
  async openDatabaseAsync(name: string) {
    if (phone.isStuck) await new Promise(() => {});
    // A new database takes two numbers, one for each file. Files that are there keep theirs.
    for (const file of [name, `${name}-wal`]) if (!phone.files.has(file)) phone.files.set(file, ++phone.made);
    let isOpen = true;
    return {
      async execAsync() {
        await new Promise((resolve) => setTimeout(resolve, 20));
        // The 20 ms leave room for a close in between, which a statement still running would run
        // into here.
        if (!isOpen) throw new Error('The app would crash.');
      },
      closeAsync: async () => void (isOpen = false),
    };
  },
  async deleteDatabaseAsync(name: string) {
    if (phone.isBusy) throw new Error(`Unable to delete the database file for '${name}' database`);
    // The wording matters: deleting goes on after "not found" and stops at any other error.
    if (!phone.files.delete(name)) throw new Error(`Database '${name}' not found`);
  },
}));

beforeEach(async () => {
  phone.isBusy = phone.isStuck = false;
  await deleteDatabases();
});

it('deletes every database with all its files, whoever has it open', async () => {
  await Promise.all([openDatabase('messages.db'), openDatabase('secret.db')]);
  // One part is gone already, and the others must go all the same.
  phone.files.delete('secret.db-wal');
  await deleteDatabases();
  expect([...phone.files.keys()]).toEqual([]);
});

it('lets nobody open what could not be deleted, before it is', async () => {
  await openDatabase('messages.db');
  const before = phone.made;
  phone.isBusy = true;
  // Resolves although nothing could be deleted. The note that says so stays, and the next open
  // obeys it before it touches the file.
  await deleteDatabases();
  await expect(openDatabase('messages.db')).rejects.toThrow('Unable to delete');
  phone.isBusy = false;
  await openDatabase('messages.db');
  // If `before` is 6, the new files are 7 and 8, and opening once more adds none.
  expect(Math.min(...phone.files.values())).toBeGreaterThan(before);
  await openDatabase('messages.db');
  expect(phone.made).toBe(before + 2);
});

it('puts a new one in the place of a damaged one, the next time it is opened', async () => {
  await openDatabase('messages.db');
  await openDatabase('secret.db');
  await renewDatabase('messages.db');
  const before = phone.made;
  await openDatabase('messages.db');
  await openDatabase('secret.db');
  // Renewing just writes a note, so `before` is still the number of secret.db-wal. The files of
  // messages.db were deleted and made again, which moves them to the end of the map.
  expect([...phone.files]).toEqual([
    ['secret.db', before - 1],
    ['secret.db-wal', before],
    ['messages.db', before + 1],
    ['messages.db-wal', before + 2],
  ]);
});

it('waits for no database that does not open, and gives none to who asked before', async () => {
  phone.isStuck = true;
  const asked = [openDatabase('messages.db'), openDatabase('secret.db')];
  // Attached before the deletion starts, so that neither rejection goes unhandled.
  const refused = Promise.all(asked.map((open) => expect(open).rejects.toThrow('account has gone')));
  // Both asked during the visit that this ends. Its signal refuses them, whether they already wait
  // for the library or have not begun.
  await deleteDatabases();
  await refused;
  expect(phone.files.size).toBe(0);
});

it('ends what runs before it closes a database, and begins nothing more', async () => {
  const db = await openDatabase('messages.db');
  const running = db.exec('delete from messages');
  // Closing first refuses new calls and then waits for the running one, so `running` resolves.
  await deleteDatabases();
  await running;
  await expect(db.exec('select 1')).rejects.toThrow('closed');
});
