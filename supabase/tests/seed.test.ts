import { fileURLToPath } from 'node:url';
import { expect, it } from 'vitest';
import { seed } from '../../local/database/seed';
import { freshDatabase } from './kit';

const FILE = fileURLToPath(new URL('../seed.sql', import.meta.url));

const PEOPLE = `
  select u.email, p.display_name as name, i.provider,
    u.encrypted_password = extensions.crypt('evening-light', u.encrypted_password) as knows_password
  from auth.users u join auth.identities i on i.user_id = u.id join public.profiles p on p.id = u.id
  where u.email_confirmed_at is not null order by 1`;

it('gives new data three people to sign in as, once', async () => {
  const db = await freshDatabase();
  await seed(db, FILE);
  expect((await db.query(PEOPLE)).rows).toEqual([
    { email: 'ada@velmora.test', name: 'Ada', provider: 'email', knows_password: true },
    { email: 'noor@velmora.test', name: 'Noor', provider: 'email', knows_password: true },
    { email: 'sam@velmora.test', name: 'Sam', provider: 'email', knows_password: true },
  ]);
  await db.query('delete from auth.users');
  await seed(db, FILE);
  expect((await db.query(PEOPLE)).rows).toEqual([]);
  await db.close();
}, 60_000);
