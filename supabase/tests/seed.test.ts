/*
 * Seeds a fresh database from the SQL file and checks, mostly as one seeded person, that the rows
 * the app would show are there. The first half reads sign-in data with full rights; the rest goes
 * through `ask`, which runs as Noor. The exact counts and texts mirror the seed file, so the two
 * have to change together.
 */
import { fileURLToPath } from 'node:url';
import { expect, it } from 'vitest';
import { seed } from '../../local/database/seed';
import { dailyFor } from '../../src/games/party/decks/daily';
import { as, freshDatabase } from './kit';

const FILE = fileURLToPath(new URL('../seed.sql', import.meta.url));

/**
 * Hashing the password with the stored hash as salt gives that same hash only if the password is
 * right. The inner joins drop a user who lacks an identity or a profile.
 */
const PEOPLE = `
  select u.email, p.display_name as name, i.provider,
    u.encrypted_password = extensions.crypt('evening-light', u.encrypted_password) as knows_password
  from auth.users u join auth.identities i on i.user_id = u.id join public.profiles p on p.id = u.id
  where u.email_confirmed_at is not null order by 1`;

it('gives new data people to sign in as, once', async () => {
  const db = await freshDatabase();
  await seed(db, FILE);
  expect((await db.query(PEOPLE)).rows).toEqual([
    { email: 'ada@velmora.test', name: 'Ada', provider: 'email', knows_password: true },
    { email: 'ida@velmora.test', name: 'Ida', provider: 'email', knows_password: true },
    { email: 'noor@velmora.test', name: 'Noor', provider: 'email', knows_password: true },
    { email: 'sam@velmora.test', name: 'Sam', provider: 'email', knows_password: true },
  ]);
  const [noor] = (await db.query<{ id: string }>(`select id from public.profiles where display_name = 'Noor'`)).rows;
  const ask = as(db, noor?.id ?? '');
  expect(await ask('select sign_in_setup() as it')).toMatchObject([{ it: { done: true } }]);
  expect(await ask('select kind, unread, last_body from my_unread_rooms() order by kind')).toEqual([
    { kind: 'couple', unread: 0, last_body: 'It was the right word.' },
    { kind: 'direct', unread: 0, last_body: 'Free to talk?' },
    { kind: 'friends', unread: 1, last_body: null },
  ]);
  // A select without columns still returns one empty object per row, so emptiness and length can
  // be checked.
  expect(await ask(`select from messages where created_at < now() - interval '5 days'`)).not.toEqual([]);
  expect(await ask('select body from sparks')).toHaveLength(4);
  expect(await ask('select from watch_history where not finished')).toHaveLength(3);
  expect(await ask('select from watch_sessions')).toHaveLength(2);
  expect(await ask('select id from circle_games')).toHaveLength(5);
  expect(
    await ask(`select l.place_label from constellations c, constellation_ledger(c.id) l where c.kind = 'friends'`),
  ).toHaveLength(3);
  // `substr` counts from 1, so 7 drops the first six characters of `round` and leaves the day that
  // `dailyFor` takes.
  const answers = await ask<{ room: string; day: string; prompt: string }>(
    `select constellation_id as room, substr(round, 7) as day, prompt from couple_answers where deck = 'daily'`,
  );
  expect(answers).toHaveLength(13);
  for (const { room, day, prompt } of answers) expect(prompt).toBe(dailyFor(room, day).id);
  expect(await ask(`select from couple_memories where media_path is not null`)).toHaveLength(1);
  // With the users deleted, a second run must not bring them back.
  await db.query('delete from auth.users');
  await seed(db, FILE);
  expect((await db.query(PEOPLE)).rows).toEqual([]);
  await db.close();
}, 60_000);
