import { fileURLToPath } from 'node:url';
import { expect, it } from 'vitest';
import { seed } from '../../local/database/seed';
import { freshDatabase } from './kit';

const FILE = fileURLToPath(new URL('../seed.sql', import.meta.url));

it('gives new data three people to sign in as, once', async () => {
  const db = await freshDatabase();
  await seed(db, FILE);
  const people = async () =>
    (
      await db.query(`
    select u.email, p.display_name, i.provider,
      u.encrypted_password = extensions.crypt('evening-light', u.encrypted_password) as knows_password
    from auth.users u join auth.identities i on i.user_id = u.id join public.profiles p on p.id = u.id
    where u.email_confirmed_at is not null order by 1`)
    ).rows;
  const sample = (name: string) => ({
    email: `${name.toLowerCase()}@velmora.test`,
    display_name: name,
    provider: 'email',
    knows_password: true,
  });
  expect(await people()).toEqual(['Ada', 'Noor', 'Sam'].map(sample));
  await db.query('delete from auth.users');
  await seed(db, FILE);
  expect(await people()).toEqual([]);
  await db.close();
});
