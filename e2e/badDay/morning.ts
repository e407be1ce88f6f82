/*
 * Prepares once what all days share: a folder with the backend's data, the bundled app, SQLite and
 * five signed-in storages. The backend runs only while the friends, their rooms and their things
 * are made and each phone signs in, and is closed before the data is handed on. Each day then
 * works on a copy, and `end` removes the folder when no day needs it any more.
 */
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { startBackend } from '../../local/backend';
import { people, room } from '../../supabase/tests/kit';
import { loadSqlite } from '../phone/fake/sqlite';
import { bundleApp, createPhone } from './phone';

export type Morning = Awaited<ReturnType<typeof wakeUp>>;

/** How each day begins: four friends, of whom two are a couple, are signed in, and so is the first one's old phone. */
export async function wakeUp() {
  const folder = await mkdtemp(join(tmpdir(), 'velmora-days-'));
  const [run, sqlite] = await Promise.all([bundleApp(), loadSqlite()]);
  const backend = await startBackend({ data: join(folder, 'morning') });
  const { db } = backend;
  const folk = await people(db, 'Ada', 'Noor', 'Sam', 'Tom');
  await db.query('insert into private.proved_emails select id from auth.users');
  const [ada, noor] = folk;
  const circle = await room(db, 'friends', folk);
  const couple = await room(db, 'couple', [ada, noor]);
  // Runs as Ada and answers the id of the first row, or an empty text when there is none.
  const make = async (sql: string, ...values: string[]) => (await ada.ask<{ id: string }>(sql, values))[0]?.id ?? '';
  const things = {
    list: await make(
      `insert into lists (constellation_id, title, created_by) values ($1, 'Shop', $2) returning id`,
      circle.id,
      ada.id,
    ),
    goal: await make(
      `insert into goals (constellation_id, title, kind, target_amount, created_by)
        values ($1, 'Gift', 'sum', 9999, $2) returning id`,
      circle.id,
      ada.id,
    ),
    game: await make(`select start_game($1, 'tictactoe') as id`, couple.id),
    party: await make(`select start_most_likely($1, 'chaos') as id`, circle.id),
  };
  // Ada started the game, so only the other three have to join, and they do so before she begins
  // it.
  for (const { ask } of folk.slice(1)) await ask('select join_circle_game($1)', [things.party]);
  await ada.ask('select begin_circle_game($1)', [things.party]);
  const stored: Record<string, string>[] = [];
  // The order counts: a day finds each storage by the person's number, and Ada's second sign-in,
  // at 4, is the old phone.
  for (const { email } of [...folk, ada]) {
    const phone = createPhone({ run, sqlite, backend, chance: Math.random, hear: () => {} });
    const { ok } = await phone.open().signIn(email, 'evening-light');
    if (!ok) throw new Error(`${email} can't sign in.`);
    phone.kill();
    // Only the stored texts are handed on. Secrets and databases stay behind, so each phone begins
    // its day without them.
    stored.push(phone.texts);
  }
  await backend.close();
  return {
    folder,
    folk,
    circle,
    couple,
    ...things,
    stored,
    run,
    sqlite,
    end: () => rm(folder, { recursive: true }),
  };
}
