/*
 * Checks values, reopening and transactions with no fake for SQLite. The tests share `db`, which
 * each finds open with an empty table and which is closed after each.
 */
import { afterEach, beforeEach, expect, it } from 'vitest';
import { openDatabase } from './database';
import type { Database } from './database.types';

let db: Database;
beforeEach(async () => {
  db = await openDatabase('test.db');
  // The file outlives a test, so rows from before have to go. `exec` takes both statements in one
  // call.
  await db.exec('create table if not exists notes (id text primary key, body, at integer); delete from notes');
});
afterEach(() => db.close());

const insert = 'insert into notes values (?, ?, ?)';

it('keeps every kind of value, also after it was closed', async () => {
  // Above 10^15, yet below 2^53, so a JavaScript number still holds it exactly.
  const late = Date.now() * 1000; // microseconds need more than 32 bits
  expect(await db.run(insert, ['a', null, late])).toBe(1);
  await db.run(insert, ['b', 'words’ “end”', -1]);
  await db.close();
  // Takes the place of the closed connection, so that `afterEach` closes this one.
  db = await openDatabase('test.db');
  expect(await db.all('select * from notes order by id')).toEqual([
    { id: 'a', body: null, at: late },
    { id: 'b', body: 'words’ “end”', at: -1 },
  ]);
  expect(await db.get('select * from notes where id = ?', ['c'])).toBeNull();
});

it('undoes a transaction that fails, and says why it did', async () => {
  expect(await db.transaction(() => db.run(insert, ['kept', '', 0]))).toBe(1);
  const failing = db.transaction(async () => {
    await db.run(insert, ['lost', '', 0]);
    // Repeats the primary key of the committed row. Its failure also undoes 'lost', which had gone
    // in without trouble.
    await db.run(insert, ['kept', '', 0]);
  });
  await expect(failing).rejects.toThrow(/UNIQUE/);
  expect(await db.all('select id from notes')).toEqual([{ id: 'kept' }]);
});
