/*
 * Holds today's migrations and database procedures against those noted in frozen.json, which
 * servers and installed apps already rely on. Migrations are compared by content and by position,
 * procedures by whether a call with the noted parameters still works. The table at the end tries
 * that second rule on its own, without a database.
 */
import { expect, it } from 'vitest';
import { brokenCalls, type Frozen, readMigrations, readProcedures } from '../../tools/freeze';
import noted from '../frozen.json';
import { freshDatabase } from './kit';

const frozen: Frozen = noted;

it('leaves migrations as servers have run them: a change goes into a new file, which comes after them', async () => {
  const now = await readMigrations();
  const names = Object.keys(frozen.migrations);
  expect(Object.fromEntries(names.map((name) => [name, now[name]]))).toEqual(frozen.migrations);
  // The noted names have to come first and in the same order: with a and c noted, a new file b
  // between them fails although neither old file has changed.
  expect(Object.keys(now).slice(0, names.length)).toEqual(names);
});

it('takes from installed apps what they send, and asks for nothing more', async () => {
  const db = await freshDatabase();
  const now = await readProcedures(db).finally(db.close);
  expect(brokenCalls(frozen.procedures, now)).toEqual([]);
});

it.each<[string, string[] | undefined, boolean]>([
  ['stays', ['p_room uuid', 'p_note text?'], false],
  ['takes one more that can be left out', ['p_room uuid', 'p_day date?', 'p_note text?'], false],
  ['can do without one', ['p_room uuid?', 'p_note text?'], false],
  ['asks for one more', ['p_room uuid', 'p_note text?', 'p_day date'], true],
  ['asks for what could be left out', ['p_room uuid', 'p_note text'], true],
  ['takes one of another type', ['p_room text', 'p_note text?'], true],
  ['has lost one', ['p_room uuid'], true],
  ['is gone', undefined, true],
])('knows whether apps can still call a procedure that %s', (_, args, isBroken) => {
  const now: Record<string, string[]> = args ? { add_note: args } : {};
  expect(brokenCalls({ add_note: ['p_room uuid', 'p_note text?'] }, now)).toEqual(isBroken ? ['add_note'] : []);
});
