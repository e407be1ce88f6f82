import { readFile } from 'node:fs/promises';
import type { Database } from '../database/database';

/**
 * The people of the seed whose password is still the one that they came with. Only addresses that the seed names are
 * looked at, because checking a password takes long, and everybody else waits for the database meanwhile.
 */
export async function listSamplePeople(db: Database, seed: string): Promise<{ email: string; password: string }[]> {
  const sql = await readFile(seed, 'utf8').catch(() => '');
  const password = /\bcrypt\('([^']+)'/.exec(sql)?.[1];
  const named = sql.match(/[\w.-]+@[\w.-]+\w/g) ?? [];
  if (password === undefined) return [];
  const { rows } = await db.query<{ email: string }>(
    `select email from auth.users where email = any ($2)
       and case when encrypted_password like '$2%' then extensions.crypt($1, encrypted_password) = encrypted_password end
     order by created_at, email`,
    [password, named],
  );
  return rows.map(({ email }) => ({ email, password }));
}
