import { readFile } from 'node:fs/promises';
import type { Database } from '../database/database';

/** The people of the seed whose password is still the one that they came with. */
export async function listSamplePeople(db: Database, seed: string): Promise<{ email: string; password: string }[]> {
  const password = /\bcrypt\('([^']+)'/.exec(await readFile(seed, 'utf8').catch(() => ''))?.[1];
  if (password === undefined) return [];
  const { rows } = await db.query<{ email: string }>(
    `select email from (select * from auth.users order by created_at, email limit 10) first
     where case when encrypted_password like '$2%' then extensions.crypt($1, encrypted_password) = encrypted_password end`,
    [password],
  );
  return rows.map(({ email }) => ({ email, password }));
}
