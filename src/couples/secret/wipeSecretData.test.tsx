/*
 * Checks on a real database that the wipe drops every table, including the one for unsent texts.
 */
import { expect, it } from 'vitest';
import { openDatabase } from '@/platform/kept/database';
import { createSecretHistory, SECRET_DATABASE } from './store/secretHistory';
import { wipeSecretData } from './wipeSecretData';

it('leaves nothing of the secret chat, not even what was on its way', async () => {
  const history = createSecretHistory(openDatabase, () => {});
  // The history opens its database on first use, so this call also makes the tables that the wipe
  // has to find.
  await history.noteUnsent({ owner: 'ada', room: 'couple', id: '1' }, 'key', null);
  await wipeSecretData();
  const database = await openDatabase(SECRET_DATABASE);
  expect(await database.all(`select name from sqlite_master where type = 'table'`)).toEqual([]);
  await database.close();
});
